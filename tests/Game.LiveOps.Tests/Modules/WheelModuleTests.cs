/*
 * Drives the wheel, queue and triggering modules with the test itself standing in for the wheel
 * service, the screen, the game client and the trigger service. GetWheels downloads _wheels,
 * ShowPassiveWheel opens a wheel through ShowWheel, and Spin asks RequestMetagameToSpin, which
 * answers with _left. A wheel stays open until the test completes _visit. Pushes go in through the
 * callback caught in Subscribe, and the results are read from _shown, _evaluated and _events.
 */
using Game.Account.Routes;
using Game.Account.SpinWheels;
using Game.LiveOps.Modules;
using Game.Platform.Logs;
using Game.Platform.Reporting;
using Protos;

namespace Game.LiveOps.Tests.Modules;

public sealed class WheelModuleTests : RuntimeTest, IAnalyticsLogger, IWheelApi, ILiveopsWheelController, IMetagameClient, ITriggeringApi
{
    private readonly List<string> _events = [];
    private readonly List<string> _shown = [];
    private readonly List<string> _evaluated = [];
    /// <summary>
    /// Group 1 has a free wheel with one ticket and a premium wheel with none, group 2 has no
    /// wheels, and group 3 is not manual but waits for events.
    /// </summary>
    private readonly GroupedWheelsResponse _wheels = new()
    {
        GroupedWheels =
        {
            new GroupedWheelResponse { Id = "1", Manual = true, Wheels = { new WheelResponse { Id = "11", Type = WheelType.Free, Tickets = { "a" } }, new WheelResponse { Id = "12", Type = WheelType.Premium } } },
            new GroupedWheelResponse { Id = "2", Manual = true },
            new GroupedWheelResponse { Id = "3", Trigger = new TriggerResponse { TriggerEvents = { "MatchEnd", "liveops_sdk:handle_event" } } },
        },
    };

    private readonly QueueModule _queue;
    private readonly TriggeringModule _triggering;
    private readonly WheelModule _module;
    /// <summary>
    /// Set by Subscribe; calling it acts as a message from the server.
    /// </summary>
    private Action<MetagamePush>? _push;
    /// <summary>
    /// Belongs to the wheel that was opened last, as ShowWheel replaces it on each call.
    /// </summary>
    private TaskCompletionSource _visit = new();
    /// <summary>
    /// What the game returns after a spin; null unless a test sets it.
    /// </summary>
    private GroupedWheelMetadata? _left;

    public WheelModuleTests()
    {
        var analytics = AnalyticsWrapper.WithList(Runtime.Get<GameAnalytics>(), ["liveops_sdk:wheel:spin_error", "liveops_sdk:wheel:show_error", "liveops_sdk:handle_event", "liveops_sdk:action_enqued_with_success", "liveops_sdk:action_already_on_execution_queue", "liveops_sdk:action_executor_null"]);
        _queue = new QueueModule(new QueueExecutionCallback("test", static _ => true), new NullLogger(), analytics);
        _triggering = new TriggeringModule(analytics, new NullLogger(), this, this, _queue);
        _module = new WheelModule(new NullLogger(), analytics, this, this, _queue, _triggering);
        var sdk = new LiveOpsSDK(new NullLogger(), analytics, _queue, _triggering, _module);
        sdk.Initialize();
        Assert.True(sdk.Initialized);
        // Added after the set-up, so that _events holds nothing that was sent during it.
        Runtime.Get<GameAnalytics>().AddLogger(this);
    }

    [Fact]
    public async Task A_free_wheel_is_followed_by_the_premium_one_and_each_ticket_is_spent_once()
    {
        await _module.GetWheels();
        // Group 3 is missing because passive wheels are the manual ones.
        Assert.Equal(["1", "2"], _module.PassiveWheels!.Select(static wheels => wheels.Id));
        Assert.Equal("wheel_not_visible", await Fail("11"));

        // Not awaited here: the task ends only after both wheels of the group have been closed,
        // which happens below.
        var visit = _module.ShowPassiveWheel("1");
        await _module.Spin("11");
        // The first spin used up ticket "a", the only one of wheel 11.
        Assert.Equal("no_tickets", await Fail("11"));
        Assert.Equal("wheel_not_visible", await Fail("12"));
        // Closes wheel 11, whereupon the module opens wheel 12 and ShowWheel puts a new source
        // into _visit. The second SetResult therefore closes wheel 12; on the same source it would
        // throw. In between, the refusal for 12 changes from not visible to no tickets.
        _visit.SetResult();
        Assert.Equal("no_tickets", await Fail("12"));
        _visit.SetResult();
        await visit;
        Assert.Equal(["11", "12"], _shown);
        Assert.Equal("wheel_not_visible", await Fail("12"));

        async Task<string> Fail(string wheel) => (await Assert.ThrowsAsync<WheelSpinException>(() => _module.Spin(wheel))).Message;
    }

    /// <summary>Without the expected time, the client would never fetch that ticket if the download after the spin fails.</summary>
    [Fact]
    public async Task After_a_spin_the_next_free_ticket_is_still_expected()
    {
        var reset = DateTimeOffset.UnixEpoch.AddYears(60);
        _wheels.GroupedWheels[0].FreeTicketResetTime = Google.Protobuf.WellKnownTypes.Timestamp.FromDateTimeOffset(reset);
        await _module.GetWheels();
        // The answer names group 1 as active but brings neither wheels nor a reset time, so the
        // time expected below can only come from the earlier download.
        _left = new GroupedWheelMetadata(new GroupedWheels { Id = 1, Active = true });
        // The task is dropped because this visit is never closed.
        _ = _module.ShowPassiveWheel("1");
        await _module.Spin("11");
        Assert.Equal((0, reset), (_module.PassiveWheels![0].Wheels.Count, _module.PassiveWheels[0].FreeTicketResetTime));
    }

    [Theory]
    [InlineData(false, "1", "wheels_not_downloaded")]
    [InlineData(true, "3", "grouped_wheel_not_found")]
    [InlineData(true, "2", "null_wheel")]
    public async Task Who_asks_for_a_wheel_that_is_not_there_hears_why(bool isDownloaded, string group, string reason)
    {
        if (isDownloaded)
            await _module.GetWheels();

        // Group 3 was downloaded but is not passive, so it counts as not found, while group 2 is
        // found and has no wheel to show. The reason arrives through the callback, and the task
        // still completes normally.
        var reasons = new List<string>();
        await _module.ShowPassiveWheel(group, reasons.Add);
        Assert.Equal([reason], reasons);
    }

    [Fact]
    public async Task Events_that_wheels_name_reach_the_service_once_and_what_it_wants_waits_once()
    {
        await _module.GetWheels();
        // No wheel names "Shop", so it must not reach the service. Group 3 also names the SDK's
        // own handle_event, which the allow list lets through, yet MatchEnd is to be the only
        // event evaluated.
        foreach (var name in (string[])["Shop", "MatchEnd"])
            Runtime.Get<GameAnalytics>().SendEvent(name, new Dictionary<string, string>());

        Assert.Equal(["MatchEnd"], _evaluated);
        // The first push is queued, the second finds the same wheel waiting already, and the third
        // has a type for which no executor is registered.
        foreach (var type in (ActionType[])[ActionType.Wheel, ActionType.Wheel, ActionType.Game])
            _push!(new MetagamePush { ContentId = "3", Type = (int)type, TraceId = TraceId.New() });

        // Only the last three are compared, since the events sent above are logged too.
        Assert.Equal(["liveops_sdk:action_enqued_with_success", "liveops_sdk:action_already_on_execution_queue", "liveops_sdk:action_executor_null"], _events[^3..]);
        // Being queued does not open the wheel.
        Assert.Empty(_shown);
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) => _events.Add(eventId);

    Task<(GroupedWheelsResponse? Wheels, Error? Error)> IWheelApi.GetGroupedWheels(string traceId) => Task.FromResult<(GroupedWheelsResponse?, Error?)>((_wheels, null));

    Task ILiveopsWheelController.ShowWheel(WheelMetadata wheel, Action<string> onError)
    {
        _shown.Add(wheel.Id);
        return (_visit = new TaskCompletionSource()).Task;
    }

    Task<GroupedWheelMetadata?> ILiveopsWheelController.RequestMetagameToSpin(string groupedWheelId, string wheelId, string ticket, string traceId) => Task.FromResult(_left);

    void ITriggeringApi.EvaluateEvent(Game.Account.RemoteActions.TriggerEvent trigger, Action success, Action<Error> error)
    {
        _evaluated.Add(trigger.EventName);
        success();
    }

    event EventHandler? IMetagameClient.OnConnected { add { } remove { } }
    event EventHandler? IMetagameClient.OnDisconnected { add { } remove { } }

    bool IMetagameClient.IsConnected() => true;

    void IMetagameClient.Subscribe<T>(Push<T> push, Action<T> callback)
    {
        // Guards the cast below, which holds only when T is MetagamePush; the detour through
        // object is needed because the compiler cannot relate T to that type.
        Assert.Equal((object)ISpinWheels.Triggered, push);
        _push = (Action<MetagamePush>)(object)callback;
    }

    void IMetagameClient.Unsubscribe<T>(Push<T> push)
    {
    }
}
