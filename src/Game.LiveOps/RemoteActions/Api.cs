using System.Collections.Specialized;
using System.Text;
using Game.Platform.Device;
using Game.Platform.Logs;
using Game.Platform.Web;

namespace Game.LiveOps.RemoteActions;

/// <param name="StatusCode">The HTTP status of the answer.</param>
public sealed record ApiError(int StatusCode, string Description, Exception? Exception = null);

/// <summary>Downloads a document from the rules service. Retries with growing pauses while the service fails (exponential backoff).</summary>
/// <remarks>After a client error (HTTP 3xx or 4xx), no further request is sent in this session.</remarks>
/// <param name="success">Receives the document. An exception in it counts as a failure.</param>
public sealed class Api<T>(Func<string, T> parse, Action<T> success, Action<ApiError> failure, string accessToken, string baseUrl, ILogger logger, string playerId) : IDisposable
{
    private const int MinRetrySeconds = 1;
    private const int MaxRetrySeconds = 30;
    private const int TimeoutSeconds = 5;
    private const int MostBytes = 1 << 20;
    private const string Label = "remote action rules";

    private readonly string _token = Convert.ToBase64String(Encoding.UTF8.GetBytes(accessToken));
    private readonly CancellationTokenSource _end = new();
    private bool _isFetching;
    private bool _isPaused;

    /// <summary>Requests the document, unless a request is already under way.</summary>
    public void GetRules()
    {
        if (_isFetching || _end.IsCancellationRequested)
            return;

        _isFetching = true;
        Fetch().Forget();
    }

    /// <summary>Pauses the retries of a failed request. New calls of <see cref="GetRules"/> still send a request.</summary>
    public void Pause() => _isPaused = true;

    public void Resume() => _isPaused = false;

    public void Dispose() => _end.Cancel();

    private async Task Fetch()
    {
        var wait = MinRetrySeconds;
        while (!TakeIn(await Send()))
        {
            if (_isPaused)
            {
                await GameTask.Until(() => !_isPaused, _end.Token);
                wait = MinRetrySeconds;
            }

            await GameTask.Delay(wait, Engine.Clock.Unscaled, _end.Token);
            wait = Math.Min(2 * wait, MaxRetrySeconds);
        }
    }

    private async Task<WebRequest> Send()
    {
        var address = SecureNetworking.BuildAddress(baseUrl, $"api/v1/bundles/{BuildInfo.Data?.BundleIdentifier}/rules", new NameValueCollection { ["player_id"] = playerId });
        var request = new WebRequest(HttpMethod.Get, address) { TimeoutSeconds = TimeoutSeconds, MostBytes = MostBytes, Allows = SecureNetworking.IsPrivate };
        await using var abort = _end.Token.Register(request.Abort);
        return await request.WithHeader("Authorization", $"Bearer {_token}").Send();
    }

    /// <returns>False if the request should be retried.</returns>
    private bool TakeIn(WebRequest answer)
    {
        _end.Token.ThrowIfCancellationRequested();
        switch (answer.Status)
        {
            case 0:
                logger.LogWarning($"failed to get liveops {Label}; null response: {answer.Error}");
                return false;
            case >= 500:
                logger.LogWarning($"failed to get liveops {Label} will retry; status code: {answer.Status}");
                return false;
            case >= 300:
                var message = $"failed to get liveops {Label}; status code: {answer.Status}";
                logger.LogWarning(message);
                failure(new ApiError(answer.Status, message));
                return true;
            case < 200:
                logger.LogError($"failed to get liveops {Label}: invalid response. statusCode={answer.Status} dataLength={answer.Text.Length} payload={answer.Text}");
                return false;
            default:
                _isFetching = false;
                HandleData(answer.Status, answer.Text);
                return true;
        }
    }

    private void HandleData(int status, string text)
    {
        logger.LogDebug($"got remote-actions data: {text}");
        try
        {
            success(parse(text));
        }
        catch (Exception exception)
        {
            failure(new ApiError(status, "exception occurred when parsing and processing response data", exception));
        }
    }
}
