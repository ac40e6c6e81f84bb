/*
 * Holds compile-time constants, among them the tick rate on which GameLoop's clock and GameCore's
 * time conversions rest.
 */
namespace Game.Match.Simulation;

/// <summary>Numbers that many parts of a match share, in ticks unless the name says otherwise.</summary>
public static class GameConstants
{
    /// <summary>
    /// One tick lasts 50 ms. GameCore.ToTicks rounds up, so 120 ms, or 2.4 ticks, become 3. The
    /// tick counts below are plain numbers that do not follow this rate: at 40 per second, the 120
    /// ticks of MatchStateEndDuration would last 3 seconds, not 6.
    /// </summary>
    public const int TicksPerSecond = 20;

    public const int LandingPositionUpdateTickRate = 20;
    public const int LandingStickerUpdateTickRate = 5;
    public const int InterpolationTicks = 2;
    public const int IsMovingFlagThreshold = 2;
    public const int IsMovingEnforcerTicks = 5;
    public const int TicksVisibleAfterAction = 20;
    public const int TicksPerAimUpdate = 4;
    public const int StartMatchDelayWhenRoomIsFull = 40;
    public const int MatchStateEndDuration = 120;
    public const int RedZoneSoundUpdateTick = 10;
    public const int PoisonDamageTickRate = 20;
    public const int GummyVitaminsSFXTicksCooldown = 20;
    public const int BotTicksWithoutAttack = 100;
    public const int RollbackTicks = 4;
    public const int InputDelay = 3;
    public const int AttackTicksForMaxRadius = 7;
    public const int PaddingDelayTicks = 2;
    public const int SpectateChangePlayerDelay = 7;
    public const int TicksToShowDenyIcon = 30;
    public const int MaxTipsIndex = 200;
    public const int MaxTrophiesToShowBeginnersTips = 500;
    /// <summary>
    /// Already in seconds, so it needs GameCore.ToTicksFromSeconds before it is compared with
    /// ticks.
    /// </summary>
    public const int DurationToShowTipInSeconds = 8;
    public const float WaterYOffset = 0.75f;
}
