using System.Text;
using Game.Account.RemoteActions;
using Game.Platform.Logs;
using Game.Platform.Web;
using Google.Protobuf;
using Protos;

namespace Game.LiveOps.Modules;

public interface ITriggeringApi
{
    /// <summary>Sends an event to the service. Resulting actions arrive as pushes.</summary>
    void EvaluateEvent(TriggerEvent trigger, Action success, Action<Error> error);
}

/// <summary>The failure of a request to a live-ops service.</summary>
/// <param name="StatusCode">The HTTP status; 0 if there was no answer.</param>
public sealed record Error(int StatusCode, string ErrorMessage)
{
    /// <summary>The failure that a response contains; null if it was successful.</summary>
    public static Error? Of(SecureNetworking.Response? response) =>
        response == null ? new Error(0, "response is null") : response.IsSuccess ? null : new Error(response.StatusCode, response.DataAsText);
}

/// <summary>The HTTP client of the triggering service.</summary>
public sealed class TriggeringApi(TriggeringConfig config, ILogger logger, string playerId) : ITriggeringApi
{
    public const string Path = "/api/v1/events";

    private static readonly JsonFormatter Formatter = new(JsonFormatter.Settings.Default.WithPreserveProtoFieldNames(true).WithFormatDefaultValues(true));

    public void EvaluateEvent(TriggerEvent trigger, Action success, Action<Error> error)
    {
        logger.LogInfo("Evaluating event");
        var body = new EvaluateEvent { PlayerId = playerId, EventName = trigger.EventName, TraceId = TraceId.New() };
        foreach (var (key, value) in trigger.Parameters ?? new Dictionary<string, string>())
            body.EventParameters[key] = value;

        SecureNetworking.Post(
            config.Url, Path, "", "", Encoding.UTF8.GetBytes(Formatter.Format(body)),
            response =>
            {
                if (Error.Of(response) is { } failure)
                    error(failure);
                else
                    success();
            },
            headers: new()
            {
                ["Authorization"] = "Basic " + Convert.ToBase64String(Encoding.UTF8.GetBytes(config.ApiToken)),
                ["Source"] = "SDK",
                ["Version"] = AnalyticsWrapper.Version,
                ["Platform"] = "Android",
            });
    }
}
