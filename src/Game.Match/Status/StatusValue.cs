namespace Game.Match.Status;

/// <summary>A value of every player that statuses change and that the game reads as a modifier.</summary>
public sealed partial class StatusValue : DataAsset
{
    /// <summary>The index among all values; -1 if <see cref="StatusSystemConfig"/> does not list the value.</summary>
    public int ValueKey { get; internal set; } = -1;

    [Field] public float DefaultValue { get; private set; }

    [Field] public bool AllowGet { get; private set; } = true;

    [Field] public bool AllowSet { get; private set; } = true;

    [Field] public bool AllowSum { get; private set; } = true;

    /// <summary>The reactions to a change on the server, in their order.</summary>
    [Field] public List<StatusValueOnChangeBehaviour> OnChangeBehaviours { get; private set; } = [];

    public void RaiseOnChangeEvent(StatusSystem statusSystem, float newValue)
    {
        foreach (var behaviour in OnChangeBehaviours)
            behaviour.OnValueChanged(statusSystem, newValue);
    }
}
