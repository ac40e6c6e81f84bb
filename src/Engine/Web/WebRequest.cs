using System.Runtime.CompilerServices;
using System.Text;

namespace Engine;

/// <summary>One request to a web server; can be awaited.</summary>
/// <remarks>What was asked of it is set before <see cref="Send"/>. Callbacks and awaits go on on the main thread.</remarks>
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

    /// <summary>Whole seconds after which the request is given up; 0 waits as long as it takes.</summary>
    public int TimeoutSeconds { get; init; }

    /// <summary>The longest body that is taken in, as it is once unpacked. Unless somebody says otherwise, memory has a limit and files have none.</summary>
    public long? MostBytes { get; init; }

    /// <summary>Says which addresses may be asked, also where a server sends on to; any of the web unless somebody says otherwise.</summary>
    public Predicate<Uri>? Allows { get; init; }

    /// <summary>Reads local files, too, with "file://". Never for an address that comes from outside.</summary>
    public bool ReadsFiles { get; init; }

    /// <summary>Where the body goes instead of into memory. The file appears once it is complete.</summary>
    public string? TargetFile { get; init; }

    /// <summary>
    /// Keeps what has come of a body that broke off beside its target, and the next request for that target asks only for
    /// the rest. Whoever wants this has to know whether the whole is right in the end.
    /// </summary>
    public bool Resumes { get; init; }

    /// <summary>How much has come before of a body that broke off.</summary>
    public long KeptBytes => Resumes && new FileInfo(PartFile) is { Exists: true } part ? part.Length : 0;

    private string PartFile => TargetFile + ".part";

    public WebResult Result => _result;
    public bool IsDone => _result != WebResult.InProgress;

    /// <summary>The status of the answer, 0 when none came; a missing local file is a 404.</summary>
    public int Status { get; private set; }

    /// <summary>What went wrong; none after a success.</summary>
    public string? Error { get; private set; }

    /// <summary>The answer's body, also that of an error page.</summary>
    public byte[] Body { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Body.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Body.AsSpan(3) : Body);

    public long ReceivedBytes => Interlocked.Read(ref _receivedBytes);

    /// <summary>The received share of the body, as far as the server told its length.</summary>
    public float Progress => IsDone ? 1 : _expectedBytes > 0 ? Math.Min(1, ReceivedBytes / (float)_expectedBytes) : 0;

    /// <summary>Headers of the answer.</summary>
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

    /// <summary>Starts the request. One for a local file has ended when this returns, without any frame.</summary>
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

    /// <summary>Gives the request up; nothing is left of a half-written file.</summary>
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
        // Whoever ends it first decides: the answer, the time-out or an abort.
        if (Interlocked.Exchange(ref _isEnded, 1) != 0)
            return;

        Error = error;
        _result = result;
        _end.SetResult(this);
    }
}
