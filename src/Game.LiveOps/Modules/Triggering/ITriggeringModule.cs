namespace Game.LiveOps.Modules;

public interface ITriggeringModule
{
    /// <summary>Registers an analytics event. From now on, each occurrence is sent to the triggering service.</summary>
    void RegistryEvent(EventInfo? info);
}

/// <summary>An analytics event that may trigger an action.</summary>
/// <param name="Source">The name of the module that has registered the event.</param>
public sealed record EventInfo(string EventName, string Source)
{
    public override string ToString() => $"EventInfo (Event Id: {EventName})";
}
