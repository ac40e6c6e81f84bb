namespace Game.Match.Status;

/// <summary>A number of every player that statuses raise and lower and that the game reads as a modifier.</summary>
public sealed partial class StatusValue : DataAsset
{
    /// <summary>The place among all values; -1 until <see cref="StatusSystemConfig"/> lists it.</summary>
    public int ValueKey { get; internal set; } = -1;

    [Field] public float DefaultValue { get; private set; }

    [Field] public bool AllowGet { get; private set; } = true;

    [Field] public bool AllowSet { get; private set; } = true;

    [Field] public bool AllowSum { get; private set; } = true;

    /// <summary>What follows a change on the server, in this order.</summary>
    [Field] public List<StatusValueOnChangeBehaviour> OnChangeBehaviours { get; private set; } = [];

    public void RaiseOnChangeEvent(StatusSystem statusSystem, float newValue)
    {
        foreach (var behaviour in OnChangeBehaviours)
            behaviour.OnValueChanged(statusSystem, newValue);
    }
}
