namespace Game.Match.Visibility;

/// <summary>Shows an object that can leave the local player's sight.</summary>
public interface INetworkProximityRenderer
{
    void OnSetLocalVisibility(bool visible);
}
