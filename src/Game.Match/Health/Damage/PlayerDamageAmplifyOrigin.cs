namespace Game.Match.Health;

/// <summary>What gives a player a bonus on damage.</summary>
public enum PlayerDamageAmplifyOrigin
{
    Default,
    Howl,
    AlphaHowl,
}
