/*
 * Downloads the groups of wheels, splits them into passive and triggered ones, shows a passive
 * group wheel by wheel, and spends tickets on the visible wheel. GetWheels must succeed before
 * ShowPassiveWheel can find a group, and Spin accepts only the wheel on display. The visible group
 * and wheel link these paths: Show sets them, FindTicket checks them, Replace updates the group
 * after a spin, and SendEvent adds their IDs to the events. A counter of spins lets GetWheels
 * notice that a download has become stale.
 */
using System.Globalization;
using Game.Platform.Logs;
using Google.Protobuf;
using Protos;

namespace Game.LiveOps.Modules;

/// <summary>Stores the player's wheels and tickets, shows the wheels, and reports each step to analytics.</summary>
public sealed class WheelModule(ILogger logger, IAnalyticsWrapper analytics, IWheelApi api, ILiveopsWheelController controller, IQueueModule queue, ITriggeringModule triggering) : IWheelModule, ILiveopsModule
{
    private const string Prefix = "[Wheel] ";

    /// <summary>
    /// Null until the first successful download, which ShowPassiveWheel reports differently from a
    /// list without the requested group. A failed download leaves the earlier list in place.
    /// </summary>
    private readonly Observable<IReadOnlyList<GroupedWheelMetadata>?> _passive = new();
    private IReadOnlyList<GroupedWheelMetadata> _triggered = [];
    private GroupedWheelMetadata? _visibleGroup;
    private WheelMetadata? _visibleWheel;
    /// <summary>
    /// Goes up after each successful spin and is compared only for a difference, so its size has no
    /// meaning.
    /// </summary>
    private int _spins;

    public event OnLiveopsModuleInitialized? OnInitialize;

    public string ModuleName => "Wheel";

    public IReadOnlyList<GroupedWheelMetadata>? PassiveWheels => _passive.Value;

    public void Initialize()
    {
        logger.LogDebug(Prefix + "Wheel::Initialize");
        queue.AddExecutor(ActionType.Wheel, new WheelActionExecutor());
        OnInitialize?.Invoke(new LiveopsModuleInitializedEventArgs(ModuleName, ModuleStage.Initialized));
    }

    public async Task<Error?> GetWheels()
    {
        var traceId = TraceId.New();
        logger.LogDebug(Prefix + "Initialize::GetGroupedWheels Trace ID: " + traceId);
        SendEvent("liveops_sdk:wheel:get_wheels", new() { ["liveops_trace_id"] = traceId });
        // Taken before the request: if a spin completes while it is pending, so that 3 becomes 4,
        // the answer is dropped and the download starts over with a new trace ID. An error is
        // returned without another attempt.
        var spins = _spins;
        var (response, error) = await Download(traceId);

        // A ticket was spent during the request, and the answer may still contain it.
        if (response != null && spins != _spins)
            return await GetWheels();

        // Without an answer there must be an error, as its fields are read here. Each IWheelApi
        // has to keep to this.
        if (response == null)
        {
            logger.LogDebug(Prefix + "Wheel::OnWheelDownloadError");
            SendEvent("liveops_sdk:wheel:get_wheels_error", new()
            {
                ["error_message"] = error!.ErrorMessage,
                ["http_error_status"] = error.StatusCode.ToString(CultureInfo.InvariantCulture),
                ["liveops_trace_id"] = traceId,
            });
            return error;
        }

        logger.LogDebug(Prefix + "Wheel::OnWheelDataDownloaded - got {0}", response.GroupedWheels.Count);
        SendEvent("liveops_sdk:wheel:get_wheels_success", new() { ["liveops_trace_id"] = traceId });
        var wheels = Algorithm.SeparateBy(static wheels => wheels.IsPassive, [.. response.GroupedWheels.Select(static wheels => new GroupedWheelMetadata(wheels))]);
        // Must be set before RegisterTriggers, which reads the names of the events from this list.
        _triggered = wheels.Excluded;
        RegisterTriggers();
        _passive.Value = wheels.Included;
        return null;
    }

    public async Task ShowPassiveWheel(string groupedWheelId, Action<string>? onError = null)
    {
        logger.LogDebug(Prefix + "ShowPassiveGroupedWheel - " + groupedWheelId);
        SendEvent("liveops_sdk:wheel:show_passive_requested", new() { ["wheel_group_id"] = groupedWheelId, ["source_of_impression"] = "passive" });
        if (_passive.Value?.FirstOrDefault(wheels => wheels.Id == groupedWheelId) is { } wheels)
        {
            await Show(wheels, onError);
            return;
        }

        var problem = _passive.Value == null ? "wheels_not_downloaded" : "grouped_wheel_not_found";
        logger.LogError(Prefix + (_passive.Value == null ? "Tried to show wheel but there is no passives wheels downloaded yet!" : $"Error due to grouped wheel ID {groupedWheelId} not found!"));
        SendEvent("liveops_sdk:wheel:show_error", new() { ["error_type"] = problem, ["wheel_group_id"] = groupedWheelId, ["source_of_impression"] = "passive" });
        onError?.Invoke(problem);
    }

    public async Task Spin(string wheelId)
    {
        var traceId = TraceId.New();
        logger.LogDebug(Prefix + "Spin Trace ID: " + traceId);
        SendEvent("liveops_sdk:wheel:spin_requested", new() { ["wheel_id"] = wheelId, ["liveops_trace_id"] = traceId });
        try
        {
            // Checks the visible wheel and its ticket before the controller is asked. A refusal is
            // a WheelSpinException, so it is logged and reported like a failed spin.
            var (wheel, ticket) = FindTicket(wheelId);
            var wheels = await controller.RequestMetagameToSpin(wheel.GroupedWheel.Id, wheel.Id, ticket, traceId);
            // The ticket is consumed only after the controller has answered, so a failed spin
            // leaves it available. The counter then tells a pending download that its tickets are
            // out of date.
            wheel.ConsumeTicketToSpin(ticket);
            _spins++;
            if (wheels != null)
                Replace(wheels);

            SendEvent("liveops_sdk:wheel:spin_success", new() { ["updated_wheel_metadata"] = $"{wheels != null}" });
        }
        catch (WheelSpinException failure)
        {
            logger.LogError(Prefix + "Got error while spinning: {0}", failure.ErrorType);
            SendEvent("liveops_sdk:wheel:spin_error", new() { ["wheel_id"] = wheelId, ["error_type"] = failure.GetErrorTypeString(), ["error_message"] = failure.Message, ["liveops_trace_id"] = traceId });
            throw;
        }
    }

    public void Dispose()
    {
    }

    /// <summary>
    /// Turns an unreadable answer into an error with status 0, so GetWheels reports it like a
    /// failed request. Other exceptions pass through.
    /// </summary>
    private async Task<(GroupedWheelsResponse? Wheels, Error? Error)> Download(string traceId)
    {
        try
        {
            return await api.GetGroupedWheels(traceId);
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            logger.LogError(exception, Prefix + "The wheels cannot be read");
            return (null, new Error(0, exception.Message));
        }
    }

    private void RegisterTriggers()
    {
        logger.LogDebug(Prefix + "WheelModule::RegisterTriggers");
        foreach (var name in _triggered.SelectMany(static wheels => wheels.Trigger?.TriggerEvents ?? []))
            triggering.RegistryEvent(new EventInfo(name, "wheel-api"));
    }

    /// <summary>Shows the free wheel, then the premium wheel. The latter also has the tickets that the player has won on the free one.</summary>
    private async Task Show(GroupedWheelMetadata wheels, Action<string>? onError)
    {
        if (wheels.FreeWheel is { } free)
        {
            await Show(wheels, free, onError);
            // A spin on the free wheel may have replaced the group, so the premium wheel is taken
            // from the current one. If showing the free wheel failed, the visible group is null
            // and the original group serves instead, so the premium wheel is still tried.
            var latest = _visibleGroup ?? wheels;
            if (latest.PremiumWheel is { } premium)
                await Show(latest, premium, onError);
        }
        else
        {
            await Show(wheels, wheels.PremiumWheel, onError);
        }

        (_visibleGroup, _visibleWheel) = (null, null);
    }

    private async Task Show(GroupedWheelMetadata wheels, WheelMetadata? wheel, Action<string>? onError)
    {
        (_visibleGroup, _visibleWheel) = (wheels, wheel);
        if (wheel == null)
        {
            logger.LogError(Prefix + "Found a null wheel while showing GroupedWheel " + wheels.Id);
            Fail("null_wheel");
            return;
        }

        logger.LogDebug(Prefix + "Let's show a wheel: " + wheel.Id);
        SendEvent("liveops_sdk:wheel:show_attempted");
        // Null marks a failed display, for which the time is "0". Otherwise, a display of 2.5
        // seconds gives 2500 milliseconds and is reported as 500.
        double? start = Runtime.Current.Time.RealNow;
        // The callback sends its event before Fail clears the visible wheel, so that event still
        // carries the IDs. The dismissed event follows when the call completes, even if the
        // callback has reported a failure.
        await controller.ShowWheel(wheel, message =>
        {
            SendEvent("liveops_sdk:wheel:show_error", new() { ["error_message"] = message, ["impression_time"] = GetImpressionTime() });
            start = null;
            Fail(message);
        });
        SendEvent("liveops_sdk:wheel:dismissed", new() { ["impression_time"] = GetImpressionTime() });

        // The consumers of this event expect only the milliseconds within the last second. After a failure, the time was already reported.
        string GetImpressionTime() => start is { } began ? ((int)((Runtime.Current.Time.RealNow - began) * 1000) % 1000).ToString(CultureInfo.InvariantCulture) : "0";

        void Fail(string message)
        {
            (_visibleGroup, _visibleWheel) = (null, null);
            onError?.Invoke(message);
        }
    }

    private (WheelMetadata Wheel, string Ticket) FindTicket(string wheelId)
    {
        if (_visibleWheel is not { } wheel || wheel.Id != wheelId)
        {
            logger.LogError(Prefix + $"Error while spinning ticket. WheelId {wheelId} is not visible!");
            throw new WheelSpinException(WheelSpinErrorType.NoVisibleWheel, "wheel_not_visible");
        }

        return wheel.GetTicketToSpin() switch
        {
            null => throw new WheelSpinException(WheelSpinErrorType.NoTicketAvailable, "no_tickets"),
            "" => throw new WheelSpinException(WheelSpinErrorType.InvalidTicket, "invalid_ticket"),
            var ticket => (wheel, ticket),
        };
    }

    /// <summary>Replaces a group of wheels with its state after a spin.</summary>
    private void Replace(GroupedWheelMetadata wheels)
    {
        // If the display ended while the spin was pending, the group stays null, so a closed group
        // is not taken for a visible one.
        if (_visibleGroup != null)
            _visibleGroup = wheels;

        if (!wheels.IsPassive)
            _triggered = Exchange(_triggered);
        else if (_passive.Value is { } passive)
            _passive.Value = Exchange(passive);

        // The answer to a spin does not contain the time of the next free ticket, so the known one is kept.
        IReadOnlyList<GroupedWheelMetadata> Exchange(IReadOnlyList<GroupedWheelMetadata> list) => [.. list.Select(known => known.Equals(wheels) ? wheels.WithResetTime(known.FreeTicketResetTime) : known)];
    }

    private void SendEvent(string name, Dictionary<string, string>? parameters = null)
    {
        parameters ??= [];
        // For the wheel and group IDs the caller's values win, as TryAdd keeps what is there: the
        // events of Spin name the requested wheel even if another one is visible. The content ID
        // is overwritten with the visible group's.
        if (_visibleGroup is { } wheels && _visibleWheel is { } wheel)
        {
            parameters["content_id"] = wheels.Id;
            parameters.TryAdd("wheel_id", wheel.Id);
            parameters.TryAdd("wheel_group_id", wheels.Id);
            parameters.TryAdd("wheel_category", wheel.IsFree ? "free" : "premium");
        }

        analytics.SendEvent(name, parameters);
    }
}
