namespace Game.LiveOps.Modules;

/// <summary>A triggered request to show a group of wheels.</summary>
public sealed class WheelAction(string payload, string liveopsTraceId, string groupedWheelId) : AActionBase(payload, ActionType.Wheel, liveopsTraceId, groupedWheelId)
{
    public string GroupedWheelId => ContentId;
}

/// <summary>Registers wheels as a known type of actions in the queue. Players open them themselves, so it executes nothing.</summary>
public sealed class WheelActionExecutor : IActionExecutor<WheelAction>
{
    public void Dispose()
    {
    }
}
