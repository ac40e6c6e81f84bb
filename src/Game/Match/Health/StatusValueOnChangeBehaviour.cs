using Engine;

namespace Game.Match.Health;

/// <summary>What else happens when a status value changes.</summary>
public abstract class StatusValueOnChangeBehaviour : DataAsset
{
    public abstract void OnValueChanged(StatusSystem statusSystem, float newValue);
}
