using System.Collections.Specialized;
using System.Globalization;
using System.Text;
using Game.Account.RemoteActions;
using Game.Platform.Logs;
using Game.Platform.Web;
using Google.Protobuf;
using Protos;

namespace Game.LiveOps.Journeys;

/// <summary>A request to the journey service has failed.</summary>
/// <param name="statusCode">The HTTP status; 0 if there was no answer.</param>
public sealed class ApiError(int statusCode, string description, Exception? cause = null) : Exception(description, cause)
{
    public int StatusCode => statusCode;

    /// <summary>True for temporary failures, after which the request can be retried. A new token may also help after a restart.</summary>
    public bool IsPassing => statusCode is 0 or 401 or 408 or 429 or >= 500;
}

/// <summary>The HTTP client of the journey service.</summary>
/// <remarks>Requests are cancelled while it is paused. All other failures throw an <see cref="ApiError"/>.</remarks>
public sealed class PlayerJourneyApi(PlayerJourneyConfig config, string playerId, ILogger log, PlayerJourneyAnalytics analytics)
{
    private const string JsonType = "application/json; charset=UTF-8";
    private const string Version = "2.0.1";
    private const int TimeoutSeconds = 30;
    private const int MostBytes = 1 << 20;

    private static readonly JsonFormatter Formatter = new(JsonFormatter.Settings.Default.WithFormatDefaultValues(true));

    private readonly string _login = "Basic " + Convert.ToBase64String(Encoding.UTF8.GetBytes(config.ApiToken));

    public bool IsPaused { get; private set; }

    public void Pause() => IsPaused = true;
    public void Resume() => IsPaused = false;

    /// <param name="canBegin">True if the service may start new journeys for the player now.</param>
    public Task<DataPlayerJourney> GetPlayerJourneys(bool canBegin)
    {
        log.LogInfo("Request Get player journeys");
        var query = new NameValueCollection { ["game_id"] = config.GameId.ToString(CultureInfo.InvariantCulture), ["eligibility"] = canBegin.ToString() };
        return Ask<DataPlayerJourney>(HttpMethod.Get, $"/api/v1/player/{Uri.EscapeDataString(playerId)}/journeys", null, query);
    }

    /// <summary>Sends an event and returns the new state of the journeys.</summary>
    public Task<DataPlayerJourney> Evaluate(TriggerEvent trigger)
    {
        var args = new EvaluateJourneyArgs { GameId = config.GameId, PlayerId = playerId };
        foreach (var (key, value) in trigger.Parameters ?? new Dictionary<string, string>())
            args.EventParameters[key] = value;

        var answer = Ask<DataPlayerJourney>(HttpMethod.Post, $"/api/v1/evaluate/{Uri.EscapeDataString(trigger.EventName)}/sync", args);
        analytics.Send("send-evaluate-request");
        return answer;
    }

    /// <summary>Confirms that an action was carried out.</summary>
    public Task<ConfirmJourneyAction> ConfirmAction(string actionId)
    {
        var args = new ConfirmJourneyAction { ActionId = actionId, GameId = config.GameId, PlayerId = playerId };
        var answer = Ask<ConfirmJourneyAction>(HttpMethod.Patch, $"/api/v1/journey-instances/progress/{Uri.EscapeDataString(actionId)}", args);
        analytics.Send("send-action-confirmed-request", ("action-id", actionId));
        return answer;
    }

    private async Task<T> Ask<T>(HttpMethod method, string path, IMessage? args, NameValueCollection? query = null) where T : IMessage<T>, new()
    {
        if (IsPaused)
            throw new OperationCanceledException();

        var body = args == null ? null : Encoding.UTF8.GetBytes(Formatter.Format(args));
        var answer = await new WebRequest(method, SecureNetworking.BuildAddress(config.Url, path, query), body, JsonType) { TimeoutSeconds = TimeoutSeconds, MostBytes = MostBytes, Allows = SecureNetworking.IsPrivate }
            .WithHeader("Authorization", _login)
            .WithHeader("Source", "SDK")
            .WithHeader("Version", Version)
            .WithHeader("Platform", "Android")
            .Send();
        if (answer.Status == 0)
            throw Fail(0, "response is null");

        if (answer.Status is < 200 or > 299)
            throw Fail(answer.Status, $"respose status code: {answer.Status}. Should retry");

        try
        {
            return JsonParserUtils.NewParser().Parse<T>(answer.Text);
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            throw Fail(answer.Status, "exception occurred when parsing and processing response data", exception);
        }
    }

    private ApiError Fail(int status, string description, Exception? cause = null)
    {
        log.LogWarning(description);
        return new ApiError(status, description, cause);
    }
}
