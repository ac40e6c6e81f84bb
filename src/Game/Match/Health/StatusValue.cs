using Engine;

namespace Game.Match.Health;

/// <summary>A number that statuses move up and down and that the rest of the match reads as a modifier.</summary>
public sealed partial class StatusValue : DataAsset
{
    [Field] private float _defaultValue;
    [Field] private bool _allowGet = true;
    [Field] private bool _allowSet = true;
    [Field] private bool _allowSum = true;
    [Field] private List<StatusValueOnChangeBehaviour> _onChangeBehaviours = [];

    /// <summary>The place among the registered values; -1 while it is not one of them.</summary>
    public int ValueKey { get; internal set; } = -1;

    public float DefaultValue => _defaultValue;
    public bool AllowGet => _allowGet;
    public bool AllowSet => _allowSet;
    public bool AllowSum => _allowSum;

    public void RaiseOnChangeEvent(StatusSystem statusSystem, float newValue)
    {
        foreach (var behaviour in _onChangeBehaviours)
            behaviour.OnValueChanged(statusSystem, newValue);
    }
}
