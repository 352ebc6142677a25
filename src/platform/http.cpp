/*
 * Carries one HTTP request through curl's multi interface, so that no call has to wait for the
 * network. The constructor sets the options, attaches the form and queues the request; each call
 * of state() then pushes it on while it is Waiting. Curl hands the body to take piece by piece
 * during that push. Once a result is in, the state stays as it is.
 */
#include "platform/http.hpp"

#include <curl/curl.h>

struct HttpRequest::Transfer {
    CURLM*      queue = curl_multi_init();
    CURL*       request = curl_easy_init();
    curl_mime*  parts = nullptr;
    HttpState   state = HttpState::Waiting;
    std::string answer, error;
    size_t      most;

    explicit Transfer(size_t most) : most(most) {
        if (!queue || !request) throw std::runtime_error("The network library does not start");
    }
    // The request leaves the queue before either is freed, and the parts go last because the
    // request refers to them until its cleanup.
    ~Transfer() {
        curl_multi_remove_handle(queue, request);
        curl_easy_cleanup(request);
        curl_multi_cleanup(queue);
        curl_mime_free(parts);
    }

    static size_t take(char* bytes, size_t, size_t count, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        // Taking fewer bytes than offered makes curl break off with a write error, which move
        // turns into Failed. With a limit of 10 and 8 bytes held, a piece of 3 is refused whole.
        if (transfer.answer.size() + count > transfer.most) return 0;
        transfer.answer.append(bytes, count);
        return count;
    }

    void post(const Form& form) {
        bool hasFile = std::any_of(form.begin(), form.end(), [](const FormField& field) { return field.isFile; });
        hasFile ? postParts(form) : postText(form);
    }

    void postText(const Form& form) {
        std::string text;
        // Fields a = "x y" and b = "" become "a=x%20y&b=".
        for (const FormField& field : form) text += (text.empty() ? "" : "&") + escaped(field.name) + "=" + escaped(field.value);
        // The size must be set before COPYPOSTFIELDS, which copies that many bytes; the copy is
        // needed because text is gone before the transfer starts.
        curl_easy_setopt(request, CURLOPT_POSTFIELDSIZE, long(text.size()));
        curl_easy_setopt(request, CURLOPT_COPYPOSTFIELDS, text.c_str());
    }

    void postParts(const Form& form) {
        parts = curl_mime_init(request);
        for (const FormField& field : form) {
            curl_mimepart* part = curl_mime_addpart(parts);
            curl_mime_name(part, field.name.c_str());
            // Given with its length, so zero bytes inside a file survive; curl keeps its own copy.
            curl_mime_data(part, field.value.data(), field.value.size());
            if (field.isFile) {
                // A file name is what makes the receiver see an upload instead of a text field:
                // "save" goes out as "save.dat".
                curl_mime_filename(part, (field.name + ".dat").c_str());
                curl_mime_type(part, "application/octet-stream");
            }
        }
        curl_easy_setopt(request, CURLOPT_MIMEPOST, parts);
    }

    std::string escaped(const std::string& text) {
        if (text.empty())   // the library would measure it by itself
            return "";
        char*       raw = curl_easy_escape(request, text.data(), int(text.size()));
        std::string safe = raw;
        curl_free(raw);
        return safe;
    }

    void move() {
        int running = 0, left = 0;
        curl_multi_perform(queue, &running);
        // The queue holds a single request, so one message is all that can come, and none comes
        // before the transfer has ended.
        if (CURLMsg* news = curl_multi_info_read(queue, &left)) {
            CURLcode result = news->data.result;
            state = result == CURLE_OK                   ? HttpState::Answered
                    : result == CURLE_OPERATION_TIMEDOUT ? HttpState::TimedOut
                                                         : HttpState::Failed;
            if (result != CURLE_OK) error = curl_easy_strerror(result);
        }
    }
};

HttpRequest::HttpRequest(const std::string& address, const Form& form, double seconds, size_t most) : transfer(new Transfer(most)) {
    CURL* request = transfer->request;
    curl_easy_setopt(request, CURLOPT_URL, address.c_str());
    curl_easy_setopt(request, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(request, CURLOPT_TIMEOUT_MS, long(seconds * 1000));
    curl_easy_setopt(request, CURLOPT_QUICK_EXIT, 1L);   // a slow name server must not hold up the frame that gives up
    curl_easy_setopt(request, CURLOPT_WRITEFUNCTION, &Transfer::take);
    curl_easy_setopt(request, CURLOPT_WRITEDATA, transfer.get());
    if (!form.empty()) transfer->post(form);
    // Curl would guess a scheme where none is given, so other addresses fail here and are never
    // queued. As the state is no longer Waiting, state() leaves them alone. Capital letters in the
    // scheme fail too.
    if (address.starts_with("http://") || address.starts_with("https://")) {
        curl_multi_add_handle(transfer->queue, request);
    } else {
        transfer->state = HttpState::Failed;
        transfer->error = "No server at \"" + address + "\"";
    }
}

// Stands here because unique_ptr needs the whole Transfer to delete it, and the header only
// declares it.
HttpRequest::~HttpRequest() = default;

HttpState HttpRequest::state() {
    if (transfer->state == HttpState::Waiting) transfer->move();
    return transfer->state;
}

int HttpRequest::status() const {
    // Stays 0 as long as no response has come in.
    long status = 0;
    curl_easy_getinfo(transfer->request, CURLINFO_RESPONSE_CODE, &status);
    return int(status);
}

const std::string& HttpRequest::answer() const { return transfer->answer; }
const std::string& HttpRequest::error() const { return transfer->error; }

bool isPrivate(const std::string& address) {
    if (address.starts_with("https://")) return true;
    constexpr std::string_view plain = "http://";
    if (!address.starts_with(plain)) return false;
    // "localhost:8080/x" after the scheme gives "localhost:8080". If nothing ends the host, the
    // length is far too large and substr stops at the end of the text.
    std::string host = address.substr(plain.size(), address.find_first_of("/?#", plain.size()) - plain.size());
    // Has to come before the port is cut off: "localhost:1@elsewhere" would otherwise shrink to
    // "localhost" and pass.
    if (host.find_first_of("@\\") != host.npos) return false;     // what stands before an @ is no host
    host = host.substr(0, host.find(':'));
    return host == "localhost" || host == "127.0.0.1";
}
