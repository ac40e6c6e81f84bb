/*
 * Runs web requests against a small server on the loopback address and checks results, limits,
 * redirects and files. A test first queues its answers with Answer, then sends a request through
 * Finish, which blocks until it is done. Answers are given on another thread, one connection each,
 * and what the client sent is kept in _received. Requests for local files and the checks of the
 * browser need no answer.
 */
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Engine.Tests.Web;

public sealed class WebRequestTests : RuntimeTest
{
    private readonly TcpListener _server = new(IPAddress.Loopback, 0);
    /// <summary>
    /// The end of the chain of answers; each call of Answer appends to it, so two answers never
    /// wait for a connection at the same time.
    /// </summary>
    private Task _answered = Task.CompletedTask;
    private readonly string _folder = Directory.CreateTempSubdirectory("web").FullName;
    /// <summary>
    /// Filled on the answering thread. An entry is added before its answer is sent, so it is there
    /// once the request has succeeded.
    /// </summary>
    private readonly List<string> _received = [];

    public WebRequestTests() => _server.Start();

    private string Address => $"http://{_server.LocalEndpoint}/page";

    public override void Dispose()
    {
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
    }

    [Fact]
    public void LocalFilesAreReadWithoutAnyFrame()
    {
        // The name holds characters that mean something in an address. The plain path must be
        // taken literally, and the escaped form further down must lead to the same file.
        var file = Path.Combine(_folder, "a #1 50%25.txt");
        // The file begins with a byte order mark, which must not show up in the text.
        File.WriteAllText(file, "héllo", new UTF8Encoding(encoderShouldEmitUTF8Identifier: true));
        var found = Read("file://" + file);
        Assert.Equal((WebResult.Success, 200, "héllo", null), (found.Result, found.Status, found.Text, found.Error));

        Assert.Equal(WebResult.Success, Read(new Uri(file).AbsoluteUri).Result);
        var missing = Read("file://" + file + "x");
        Assert.Equal((WebResult.HttpError, 404, 0), (missing.Result, missing.Status, missing.Body.Length));

        var threads = new List<int>();
        // The request is already done here; the callback still has to run, once and on the thread
        // that runs the frames.
        found.Then(_ => threads.Add(Environment.CurrentManagedThreadId));
        Frames(1);
        Assert.Equal([Environment.CurrentManagedThreadId], threads);

        // Without ReadsFiles, a request must not read local files: its address may come from outside.
        var outside = WebRequest.Get("file://" + file).Send();
        Assert.Equal((WebResult.ConnectionError, 0), (outside.Result, outside.Body.Length));

        static WebRequest Read(string address) => new WebRequest(HttpMethod.Get, address) { ReadsFiles = true }.Send();
    }

    [Theory]
    [InlineData(1000, WebResult.Success)]
    [InlineData(999, WebResult.ConnectionError)]
    public void ABodyIsAsLongAsItIsUnpacked(int mostBytes, WebResult result)
    {
        using var packed = new MemoryStream();
        // The stream must be closed before the bytes are taken, since gzip writes its end only
        // then. The 1000 zeros pack into far fewer bytes, so a limit of 999 is exceeded only by
        // the unpacked size.
        using (var gzip = new GZipStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            gzip.Write(new byte[1000]);

        // Latin-1 maps each byte to one character and back, so packed data survives as a string
        // and its length is the number of bytes.
        Answer("200 OK", Encoding.Latin1.GetString(packed.ToArray()), headers: "Content-Encoding: gzip\r\n");
        Assert.Equal(result, Finish(new WebRequest(HttpMethod.Get, Address) { MostBytes = mostBytes }).Result);
    }

    [Theory]
    [InlineData("/page", WebResult.Success)]
    [InlineData("/forbidden", WebResult.ConnectionError)]
    [InlineData("file:///etc/passwd", WebResult.ConnectionError)]
    public void WhereAServerSendsOnToIsCheckedLikeAnyAddress(string target, WebResult result)
    {
        Answer("302 Found", "", headers: $"Location: {target}\r\n");
        // A refused target is never asked for, so a second answer would wait in vain.
        if (result == WebResult.Success)
            Answer("200 OK", "there");

        var request = new WebRequest(HttpMethod.Post, Address, "{}"u8.ToArray()) { Allows = static address => address.AbsolutePath != "/forbidden" };
        Assert.Equal(result, Finish(request.WithHeader("Authorization", "Bearer me")).Result);
        Assert.Contains("Bearer me", _received[0]);
        // After the 302 the POST goes on as a GET, and the authorization is not passed on, even to
        // the same host.
        if (result == WebResult.Success)
            Assert.True(_received[1].StartsWith("GET /page", StringComparison.Ordinal) && !_received[1].Contains("Bearer", StringComparison.Ordinal));
    }

    [Fact]
    public void AnswersArriveWithStatusAndBody()
    {
        Answer("200 OK", "fine");
        var posted = Finish(WebRequest.PostJson(Address, "{}").WithHeader("X-Token", "7"));
        Assert.Equal((WebResult.Success, 200, "fine"), (posted.Result, posted.Status, posted.Text));
        Assert.StartsWith("POST /page", _received[0]);
        Assert.Contains("X-Token: 7", _received[0]);
        Assert.EndsWith("{}", _received[0]);

        Answer("503 Busy", "later");
        var refused = Finish(WebRequest.Get(Address));
        Assert.Equal((WebResult.HttpError, 503, "later"), (refused.Result, refused.Status, refused.Text));
    }

    [Fact]
    public void FilesAppearOnlyWhole()
    {
        // The folder "new" does not exist yet, so the request has to create it.
        var target = Path.Combine(_folder, "new", "file.bin");
        Answer("200 OK", "whole");
        Assert.Equal(WebResult.Success, Finish(new WebRequest(HttpMethod.Get, Address) { TargetFile = target }).Result);
        Assert.Equal("whole", File.ReadAllText(target));

        // The server announces 100 bytes but closes after 3, which counts as a broken connection.
        Answer("200 OK", "cut", announcedLength: 100);
        Assert.Equal(WebResult.ConnectionError, Finish(new WebRequest(HttpMethod.Get, Address) { TargetFile = target }).Result);
        Answer("404 Not Found", "error page");
        Assert.Equal(WebResult.HttpError, Finish(new WebRequest(HttpMethod.Get, Address) { TargetFile = target }).Result);
        Assert.Equal("whole", File.ReadAllText(target));
        // Neither the cut download nor the error page may leave a partial file beside the target.
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(target)!));
    }

    [Fact]
    public void BrokenDownloadsGoOnWhereTheyStopped()
    {
        var target = Path.Combine(_folder, "file.bin");
        Answer("200 OK", "first ", announcedLength: 100);
        // The 6 bytes that arrived are kept for the next request, which asks for the rest from
        // byte 6.
        Assert.Equal(WebResult.ConnectionError, Finish(Resume()).Result);
        Answer("206 Partial Content", "second", headers: "Content-Range: bytes 6-11/12\r\n");
        // The request is finished in the first element of the tuple, before the second one reads
        // its bytes. The 12 bytes include the 6 from the first attempt.
        Assert.Equal((WebResult.Success, 12L), (Finish(Resume()) is var resumed ? resumed.Result : default, resumed.ReceivedBytes));
        Assert.Contains("Range: bytes=6-", _received[1]);
        Assert.Equal("first second", File.ReadAllText(target));

        Answer("200 OK", "some", announcedLength: 100);
        Finish(Resume());
        Answer("416 Range Not Satisfiable", "no");
        // The server refuses the range, so the kept part is of no use. The request after this one
        // has to start from the beginning, without a range.
        Assert.Equal(WebResult.HttpError, Finish(Resume()).Result);
        Answer("200 OK", "all of it");
        Finish(Resume());
        Assert.DoesNotContain("Range:", _received[^1]);
        Assert.Equal("all of it", File.ReadAllText(target));

        WebRequest Resume() => new(HttpMethod.Get, Address) { TargetFile = target, Resumes = true };
    }

    [Fact]
    public void SilentServersTimeOut()
    {
        var request = WebRequest.Get(Address, timeoutSeconds: 5).Send();
        // The timeout follows RealClock, so the test moves the clock instead of waiting: at 4.9
        // seconds the request is still open, at 5.1 it has ended.
        RealClock.Advance(4.9);
        Frames(1);
        Assert.False(request.IsDone);
        RealClock.Advance(0.2);
        Frames(1);
        Assert.Equal((WebResult.ConnectionError, 0), (request.Result, request.Status));

        // With the listener gone, the connection itself is refused.
        _server.Stop();
        Assert.Equal(WebResult.ConnectionError, Finish(WebRequest.Get(Address)).Result);
    }

    [Fact]
    public void AnswersThatCannotBeUnpackedEndTheRequest()
    {
        Answer("200 OK", "no gzip at all", headers: "Content-Encoding: gzip\r\n");
        Assert.Equal(WebResult.ConnectionError, Finish(WebRequest.Get(Address)).Result);
    }

    [Theory]
    [InlineData("https://example.com/a?b=c", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("-help", false)]
    public void OnlyWebPagesOpenInTheBrowser(string address, bool opens)
    {
        var browser = new Browser();
        Runtime.Set<ISystemBrowser>(browser);
        Assert.Equal(opens, WebPage.Open(address));
        // A refused address must not reach the system's browser at all.
        Assert.Equal(opens ? [address] : [], browser.Opened);
    }

    private WebRequest Finish(WebRequest request)
    {
        request.Send();
        // No frames run while this waits, so a request has to finish without them. After 30
        // seconds it gives up, and the caller's assertions see an unfinished request.
        SpinWait.SpinUntil(() => request.IsDone, TimeSpan.FromSeconds(30));
        return request;
    }

    /// <summary>Sets the answer to the next request; several answers are sent in the order of the calls.</summary>
    private void Answer(string status, string body, int? announcedLength = null, string headers = "") => _answered = _answered.ContinueWith(_ =>
    {
        using var client = _server.AcceptTcpClient();
        var stream = client.GetStream();
        var text = new StringBuilder();
        var buffer = new byte[4096];
        // A body may arrive later than its headers. Only requests beginning with P are expected to
        // have one, so what the tests post has to end in a closing brace.
        while (!text.ToString().Contains("\r\n\r\n") || (text[0] == 'P' && text[^1] != '}'))
            text.Append(Encoding.UTF8.GetString(buffer, 0, stream.Read(buffer)));

        _received.Add(text.ToString());
        // An announced length greater than the body makes the download look cut off once the
        // connection closes.
        stream.Write(Encoding.Latin1.GetBytes($"HTTP/1.1 {status}\r\n{headers}Content-Length: {announcedLength ?? body.Length}\r\nConnection: close\r\n\r\n{body}"));
    }, TaskScheduler.Default);

    private sealed class Browser : ISystemBrowser
    {
        public List<string> Opened { get; } = [];

        public bool Open(Uri address)
        {
            Opened.Add(address.AbsoluteUri);
            return true;
        }
    }
}
