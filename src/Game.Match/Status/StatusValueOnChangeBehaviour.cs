namespace Game.Match.Status;

/// <summary>Something that follows, on the server, when a player's status value has changed.</summary>
public abstract class StatusValueOnChangeBehaviour : DataAsset
{
    public abstract void OnValueChanged(StatusSystem statusSystem, float newValue);
}
