// The names by which data files and clips call things.
#include "platform/enum_members.hpp"
#include "talk/cafe_order.hpp"
#include "talk/conversation_kind.hpp"
#include "talk/sentaku_kind.hpp"

static const RegisterMembers<CafeKind>         tables;
static const RegisterMembers<ConversationKind> conversations;
static const RegisterMembers<SentakuKind>      choices;
