namespace Game.Platform.RemoteSettings;

/// <summary>The features that the player's A/B groups switch on.</summary>
public interface IAbTestFeatures
{
    bool IsAbTestFeatureOn(string key);
}
