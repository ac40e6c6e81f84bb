namespace Game.LiveOps.Modules;

/// <summary>Grouped wheels that a trigger wants to show.</summary>
public sealed class WheelAction(string payload, string liveopsTraceId, string groupedWheelId) : AActionBase(payload, ActionType.Wheel, liveopsTraceId, groupedWheelId)
{
    public string GroupedWheelId => ContentId;
}

/// <summary>Lets the queue accept wheels.</summary>
public sealed class WheelActionExecutor : IActionExecutor<WheelAction>
{
    public void Dispose()
    {
    }
}
