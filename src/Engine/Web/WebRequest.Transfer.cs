/*
 * Carries a request to its end, over HTTP or from a local file. Transfer gets an answer through
 * Ask, which follows redirects, then passes the body stream to memory, to a fresh target file or
 * to the kept part of an earlier download. These three routes share Copy, which enforces the size
 * limit and advances the count behind Progress. Transfer and ReadLocal both report through End,
 * where only the first call counts, so an exception that follows an abort changes nothing. Body,
 * Status and AnswerHeaders must be set before End, because awaiting code may run from then on.
 */
using System.Net;
using System.Net.Http.Headers;

namespace Engine;

public sealed partial class WebRequest
{
    /// <param name="findClient">Gives the HTTP client for the server at an address.</param>
    internal async Task Transfer(Func<Uri, HttpClient> findClient, Uri address)
    {
        try
        {
            using var answer = await Ask(findClient, address).ConfigureAwait(false);
            // Zero stands for an unknown length; Progress then stays 0 until the request is done.
            _expectedBytes = answer.Content.Headers.ContentLength ?? 0;
            // Joins repeated headers, so the values "a" and "b" become "a, b".
            AnswerHeaders = answer.Headers.Concat(answer.Content.Headers)
                .ToDictionary(static header => header.Key, static header => string.Join(", ", header.Value), StringComparer.OrdinalIgnoreCase);
            await using var body = await answer.Content.ReadAsStreamAsync(_abort.Token).ConfigureAwait(false);
            // An error page goes to memory even if there is a target file, so it never replaces
            // that file and callers can read it in Body.
            if (TargetFile == null || !answer.IsSuccessStatusCode)
                await Receive(body).ConfigureAwait(false);
            else if (Resumes)
                await Continue(body, answer.Content.Headers.ContentRange?.From ?? 0).ConfigureAwait(false);
            else
                await Receive(body, TargetFile).ConfigureAwait(false);

            // Set only after the whole body has arrived, so an interrupted body leaves Status at
            // 0.
            Status = (int)answer.StatusCode;
            if (answer.IsSuccessStatusCode)
                End(WebResult.Success, null);
            else
                End(WebResult.HttpError, $"HTTP {Status} {answer.ReasonPhrase}");
        }
        catch (Exception exception)
        {
            // The request must end after any exception, because callers wait for it.
            End(WebResult.ConnectionError, exception.Message);
        }
    }

    /// <summary>Sends the request and follows redirects to allowed addresses.</summary>
    private async Task<HttpResponseMessage> Ask(Func<Uri, HttpClient> findClient, Uri address)
    {
        // A redirect changes only this local copy: 303 turns it into GET, 301 and 302 do so only
        // for POST, and 307 and 308 keep it. CreateMessage compares it with Method to see whether
        // it was changed.
        var method = Method;
        for (var redirects = 0; ; redirects++)
        {
            // Each round needs a new message, because HttpClient refuses to send the same one
            // twice.
            using var message = CreateMessage(method, address, isSentOn: redirects > 0);
            // Returns once the headers are here, so that the body can be streamed to a file
            // instead of being buffered first.
            var answer = await findClient(address).SendAsync(message, HttpCompletionOption.ResponseHeadersRead, _abort.Token).ConfigureAwait(false);
            // A redirect without a Location is returned like any other answer and ends as an
            // HttpError.
            if ((int)answer.StatusCode is not (301 or 302 or 303 or 307 or 308) || answer.Headers.Location is not { } location)
                return answer;

            // A Location may be relative: "c" seen from "/a/b" gives "/a/c".
            var next = new Uri(address, location);
            // Ten redirects are followed and the eleventh throws. Allows is asked again for each
            // new address, and HTTPS never falls back to HTTP.
            if (redirects == MostRedirects || !MayAsk(next) || (address.Scheme == Uri.UriSchemeHttps && next.Scheme != Uri.UriSchemeHttps))
            {
                // Only the headers were read, so the answer holds its connection until it is
                // disposed.
                answer.Dispose();
                throw new HttpRequestException($"The server sends on to \"{next}\".");
            }

            // As in browsers, the redirected request is a GET without the uploaded data.
            if (answer.StatusCode == HttpStatusCode.SeeOther || ((int)answer.StatusCode < 303 && method == HttpMethod.Post))
                method = HttpMethod.Get;

            answer.Dispose();
            address = next;
        }
    }

    private HttpRequestMessage CreateMessage(HttpMethod method, Uri address, bool isSentOn)
    {
        var message = new HttpRequestMessage(method, address);
        // Leaves out the upload only if a redirect turned another method into GET; a request that
        // was a GET from the start keeps it.
        if (Upload != null && (method == Method || method != HttpMethod.Get))
        {
            message.Content = new ByteArrayContent(Upload);
            message.Content.Headers.ContentType = MediaTypeHeaderValue.Parse(ContentType);
        }

        // With 500 bytes kept, this asks for "bytes=500-". A server may ignore it and send
        // everything, which Continue handles.
        if (KeptBytes is > 0 and var kept)
            message.Headers.Range = new RangeHeaderValue(kept, null);

        foreach (var (name, value) in _headers)
        {
            // The player's credentials are only for the original server, not for redirects.
            if (isSentOn && name.Equals("Authorization", StringComparison.OrdinalIgnoreCase))
                continue;

            // The request's own collection refuses content headers such as Content-Language. They
            // go to the content, or are dropped if there is none.
            if (!message.Headers.TryAddWithoutValidation(name, value))
                message.Content?.Headers.TryAddWithoutValidation(name, value);
        }

        return message;
    }

    private void ReadLocal(string path)
    {
        try
        {
            if (Method != HttpMethod.Get)
            {
                End(WebResult.ConnectionError, "Local files are only read.");
                return;
            }

            // Most callers put "file://" in front of a plain path; addresses with escaped characters work too.
            if (!File.Exists(path) && Uri.TryCreate(Address, UriKind.Absolute, out var escaped))
                path = escaped.LocalPath;

            // Checks again, because the path may just have been replaced by the unescaped one.
            if (!File.Exists(path))
            {
                Status = 404;
                End(WebResult.HttpError, "HTTP 404 Not Found");
                return;
            }

            if (TargetFile != null)
                File.Copy(path, TargetFile, overwrite: true);
            else
                Body = File.ReadAllBytes(path);

            _receivedBytes = new FileInfo(path).Length;
            Status = 200;
            End(WebResult.Success, null);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            End(WebResult.ConnectionError, exception.Message);
        }
    }

    private async Task Receive(Stream body)
    {
        // After an error, the partial file is deleted: the server may have refused the request because of it.
        if (Resumes)
            File.Delete(PartFile);

        // The declared length only sets the initial capacity, at most 64 MiB; the stream grows if
        // more arrives.
        using var memory = new MemoryStream((int)Math.Clamp(_expectedBytes, 0, 1 << 26));
        await Copy(body, memory).ConfigureAwait(false);
        Body = memory.ToArray();
    }

    private async Task Receive(Stream body, string target)
    {
        // The unique name keeps simultaneous downloads of the same target from writing into one
        // file.
        var unfinished = $"{target}.{Guid.NewGuid():N}.part";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(target))!);
            await using (var file = File.Create(unfinished))
                await Copy(body, file).ConfigureAwait(false);

            // An abort may come after the last read. The request has then been reported as failed,
            // so the target must stay as it was.
            _abort.Token.ThrowIfCancellationRequested();
            AtomicFile.Replace(target, unfinished);
        }
        finally
        {
            // Also runs after a success; File.Delete does nothing if the file is gone.
            File.Delete(unfinished);
        }
    }

    /// <param name="start">
    /// The position of this body in the whole file; 0 if the server does not support partial requests and sends everything.
    /// </param>
    private async Task Continue(Stream body, long start)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(PartFile))!);
        await using (var file = new FileStream(PartFile, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None))
        {
            // Writing beyond the end would leave a gap in the file.
            if (start > file.Length)
                throw new IOException($"The server continues at {start}, but only {file.Length} bytes are here.");

            // Drops kept bytes that the server sends again: with 500 kept and a start of 0, the
            // file is emptied and written anew.
            if (start < file.Length)
                file.SetLength(start);

            // The declared length covers only this body: 300 bytes from position 500 make 800
            // expected, with 500 already received.
            file.Position = start;
            (_receivedBytes, _expectedBytes) = (start, _expectedBytes + start);
            await Copy(body, file).ConfigureAwait(false);
        }

        // After an abort or error, PartFile stays for the next request to continue.
        _abort.Token.ThrowIfCancellationRequested();
        AtomicFile.Replace(TargetFile!, PartFile);
    }

    private async Task Copy(Stream from, Stream to)
    {
        var buffer = new byte[81920];
        var most = MostBytes ?? (to is MemoryStream ? MostBytesInMemory : long.MaxValue);
        while (await from.ReadAsync(buffer, _abort.Token).ConfigureAwait(false) is var count and > 0)
        {
            // Position includes the bytes kept from earlier, so the limit applies to the whole
            // file. The check precedes the write, so the excess is not stored.
            if (to.Position + count > most)
                throw new IOException($"The answer is longer than {most} bytes.");

            await to.WriteAsync(buffer.AsMemory(0, count), _abort.Token).ConfigureAwait(false);
            Interlocked.Add(ref _receivedBytes, count);
        }
    }
}
