// The names that data files use.
#include "platform/enum_members.hpp"
#include "talk/cafe_order.hpp"
#include "talk/conversation_kind.hpp"
#include "talk/sentaku_kind.hpp"
#include "talk/sushi_plate.hpp"

static const RegisterMembers<CafeKind, CafeKind::YuenchiCastle>         tables;
static const RegisterMembers<ConversationKind, ConversationKind::MoneyI> conversations;
static const RegisterMembers<SentakuKind, SentakuKind::SegwayStart>     choices;
static const RegisterMembers<SushiPlate, SushiPlate::SakanaHone>        plates;
