using System.Runtime.CompilerServices;
using System.Text;

namespace Engine;

/// <summary>One request to a web server; can be awaited.</summary>
/// <remarks>Set all options before <see cref="Send"/>. Callbacks and awaiting code continue on the main thread.</remarks>
public sealed partial class WebRequest
{
    private const string LocalPrefix = "file://";
    private const long MostBytesInMemory = 1 << 26;
    private const int MostRedirects = 10;

    private readonly TaskCompletionSource<WebRequest> _end = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly Dictionary<string, string> _headers = new(StringComparer.OrdinalIgnoreCase);
    private readonly CancellationTokenSource _abort = new();
    private volatile WebResult _result;
    private Runtime? _runtime;
    private long _expectedBytes;
    private long _receivedBytes;
    private int _isEnded;

    public WebRequest(HttpMethod method, string address, byte[]? upload = null, string contentType = "application/octet-stream")
    {
        Method = method;
        Address = address;
        Upload = upload;
        ContentType = contentType;
    }

    public HttpMethod Method { get; }
    public string Address { get; }
    public byte[]? Upload { get; }
    public string ContentType { get; }

    /// <summary>The timeout in whole seconds; 0 for none.</summary>
    public int TimeoutSeconds { get; init; }

    /// <summary>
    /// The maximum size of the body in bytes, after decompression. By default, there is a limit for bodies in memory and none for files.
    /// </summary>
    public long? MostBytes { get; init; }

    /// <summary>Decides which addresses may be requested, including those of redirects; by default all web addresses.</summary>
    public Predicate<Uri>? Allows { get; init; }

    /// <summary>Whether "file://" addresses are allowed. Must not be set for addresses from outside.</summary>
    public bool ReadsFiles { get; init; }

    /// <summary>The file that receives the body, instead of memory. It appears once the download is complete.</summary>
    public string? TargetFile { get; init; }

    /// <summary>
    /// Whether an interrupted download is kept beside its target, so that the next request for the same target continues it.
    /// The caller must be able to verify the complete file.
    /// </summary>
    public bool Resumes { get; init; }

    /// <summary>Bytes that are kept from an interrupted download.</summary>
    public long KeptBytes => Resumes && new FileInfo(PartFile) is { Exists: true } part ? part.Length : 0;

    private string PartFile => TargetFile + ".part";

    public WebResult Result => _result;
    public bool IsDone => _result != WebResult.InProgress;

    /// <summary>The HTTP status of the response, 0 without a response; 404 for a missing local file.</summary>
    public int Status { get; private set; }

    /// <summary>The error message; null after a success.</summary>
    public string? Error { get; private set; }

    /// <summary>The response body, also that of an error page.</summary>
    public byte[] Body { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Body.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Body.AsSpan(3) : Body);

    public long ReceivedBytes => Interlocked.Read(ref _receivedBytes);

    /// <summary>The received share of the body, if the server has sent its length.</summary>
    public float Progress => IsDone ? 1 : _expectedBytes > 0 ? Math.Min(1, ReceivedBytes / (float)_expectedBytes) : 0;

    /// <summary>Headers of the response.</summary>
    public IReadOnlyDictionary<string, string> AnswerHeaders { get; private set; } = new Dictionary<string, string>();

    public static WebRequest Get(string address, int timeoutSeconds = 0) =>
        new(HttpMethod.Get, address) { TimeoutSeconds = timeoutSeconds };

    public static WebRequest PostJson(string address, string json, int timeoutSeconds = 0) =>
        new(HttpMethod.Post, address, Encoding.UTF8.GetBytes(json), "application/json") { TimeoutSeconds = timeoutSeconds };

    public WebRequest WithHeader(string name, string value)
    {
        _headers[name] = value;
        return this;
    }

    /// <summary>Calls back on the main thread when the request ends.</summary>
    public WebRequest Then(Action<WebRequest> callback)
    {
        _end.Task.ContinueWith(
            ended => (_runtime ?? Runtime.Current).Post(() => callback(ended.Result)),
            CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return this;
    }

    public TaskAwaiter<WebRequest> GetAwaiter() => _end.Task.GetAwaiter();

    /// <summary>Starts the request. A request for a local file has already ended when this returns.</summary>
    public WebRequest Send()
    {
        if (_runtime != null)
            throw new InvalidOperationException("A request is sent once.");

        _runtime = Runtime.Current;
        if (ReadsFiles && Address.StartsWith(LocalPrefix, StringComparison.OrdinalIgnoreCase))
            ReadLocal(Address[LocalPrefix.Length..]);
        else if (!Uri.TryCreate(Address, UriKind.Absolute, out var address))
            End(WebResult.ConnectionError, $"\"{Address}\" is no address.");
        else if (!MayAsk(address))
            End(WebResult.ConnectionError, $"\"{Address}\" is not to be asked.");
        else
            _runtime.Get<WebClient>().Send(this, address);

        return this;
    }

    /// <summary>Aborts the request; a partly written file is deleted.</summary>
    public void Abort() => GiveUp("The request was aborted.");

    internal void GiveUp(string reason)
    {
        if (IsDone)
            return;

        End(WebResult.ConnectionError, reason);
        _abort.Cancel();
    }

    private bool MayAsk(Uri address) => (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps) && Allows?.Invoke(address) != false;

    private void End(WebResult result, string? error)
    {
        // The first of response, timeout and abort determines the result.
        if (Interlocked.Exchange(ref _isEnded, 1) != 0)
            return;

        Error = error;
        _result = result;
        _end.SetResult(this);
    }
}
