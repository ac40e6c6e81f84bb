using System.Text;
using Game.Account.RemoteActions;
using Game.Platform.Logs;
using Game.Platform.Web;
using Google.Protobuf;
using Protos;

namespace Game.LiveOps.Modules;

public interface ITriggeringApi
{
    /// <summary>Tells the service of an event. What it decides comes as a push.</summary>
    void EvaluateEvent(TriggerEvent trigger, Action success, Action<Error> error);
}

/// <summary>Why a live-ops service has not answered.</summary>
/// <param name="StatusCode">0 when nothing came back.</param>
public sealed record Error(int StatusCode, string ErrorMessage)
{
    /// <summary>None for an answer that one can use.</summary>
    public static Error? Of(SecureNetworking.Response? response) =>
        response == null ? new Error(0, "response is null") : response.IsSuccess ? null : new Error(response.StatusCode, response.DataAsText);
}

/// <summary>The client of the triggering service.</summary>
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
