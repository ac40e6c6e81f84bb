namespace Game.LiveOps.Modules;

public enum ActionType
{
    Popup,
    Wheel,
    Game,
}

/// <summary>Something that the live-ops services want to happen. It is the same action however often they say so, each time with another trace id.</summary>
public abstract class AActionBase(string payload, ActionType type, string liveopsTraceId, string contentId) : IEquatable<AActionBase>
{
    public string Payload => payload;
    public ActionType Type => type;
    public string LiveopsTraceId => liveopsTraceId;

    /// <summary>What it is about, such as a wheel.</summary>
    public string ContentId => contentId;

    public bool Equals(AActionBase? other) => other?.GetType() == GetType() && (other.Payload, other.Type, other.ContentId) == (Payload, Type, ContentId);

    public override bool Equals(object? obj) => Equals(obj as AActionBase);
    public override int GetHashCode() => HashCode.Combine(Payload, Type, ContentId);
}
