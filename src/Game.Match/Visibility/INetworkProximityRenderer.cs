namespace Game.Match.Visibility;

/// <summary>Shows an object that the local player may lose sight of.</summary>
public interface INetworkProximityRenderer
{
    void OnSetLocalVisibility(bool visible);
}
