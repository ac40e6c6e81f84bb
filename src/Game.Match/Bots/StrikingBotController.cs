namespace Game.Match.Bots;

/// <summary>
/// Plays an animal whose special hits everyone nearby. The bot approaches
/// its target while the special is ready, and keeps its distance otherwise.
/// </summary>
public abstract partial class StrikingBotController : PlayerBotController
{
    /// <summary>How far outside of the special's range a target may be to be worth a run, in world units.</summary>
    private const float FarthestRun = 10;

    /// <summary>Share of the range within which the special hardly ever misses.</summary>
    private const float SureHitShare = 0.7f;

    /// <summary>Smallest <see cref="BotProfileConfig.SpecialProb"/> of bots that approach their target. Others would wait beside it for half a minute before they use the special.</summary>
    private const float LeastSpecialProb = 0.05f;

    /// <summary>Range of the special in world units.</summary>
    protected abstract float Reach { get; }

    protected override bool Hunts =>
        BotProfile.SpecialProb >= LeastSpecialProb && IsBold && Special.IsTargetWithin(Reach + FarthestRun) && !Special.IsTargetWithin(SureHitShare * Reach) && Special.IsReady && CanIWinThisBattle(Memory.Target);

    protected override bool CheckUseSpecial() => Special.IsTargetWithin(Reach) && Special.IsTargetSteady && Special.IsReady;
}
