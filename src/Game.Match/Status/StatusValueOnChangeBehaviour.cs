namespace Game.Match.Status;

/// <summary>A reaction on the server to a change of a player's status value.</summary>
public abstract class StatusValueOnChangeBehaviour : DataAsset
{
    public abstract void OnValueChanged(StatusSystem statusSystem, float newValue);
}
