namespace Game.Match.Health;

/// <summary>The sources of temporary damage bonuses.</summary>
public enum PlayerDamageAmplifyOrigin
{
    Default,
    Howl,
    AlphaHowl,
}
