namespace Game.LiveOps.Modules;

public enum ActionType
{
    Popup,
    Wheel,
    Game,
}

/// <summary>An action that a live-ops service requests. Repeated requests for the same action are equal, although their trace ids differ.</summary>
public abstract class AActionBase(string payload, ActionType type, string liveopsTraceId, string contentId) : IEquatable<AActionBase>
{
    public string Payload => payload;
    public ActionType Type => type;
    public string LiveopsTraceId => liveopsTraceId;

    /// <summary>The id of the content, such as a wheel.</summary>
    public string ContentId => contentId;

    public bool Equals(AActionBase? other) => other?.GetType() == GetType() && (other.Payload, other.Type, other.ContentId) == (Payload, Type, ContentId);

    public override bool Equals(object? obj) => Equals(obj as AActionBase);
    public override int GetHashCode() => HashCode.Combine(Payload, Type, ContentId);
}
