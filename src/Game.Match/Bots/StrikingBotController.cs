namespace Game.Match.Bots;

/// <summary>Plays an animal whose special strikes whoever is near: gets close while that is ready, and keeps its distance afterwards.</summary>
public abstract partial class StrikingBotController : PlayerBotController
{
    /// <summary>A target that is farther out of reach is not worth the run.</summary>
    private const float ShortRun = 10;

    /// <summary>The share of its reach in which it hardly misses.</summary>
    private const float Sure = 0.7f;

    /// <summary>From how far the special strikes.</summary>
    protected abstract float Reach { get; }

    protected override bool Hunts =>
        IsBold && Special.IsTargetWithin(Reach + ShortRun) && !Special.IsTargetWithin(Sure * Reach) && Special.IsReady && CanIWinThisBattle(Memory.Target);

    protected override bool CheckUseSpecial() => Special.IsTargetWithin(Reach) && Special.IsTargetSteady && Special.IsReady;
}
