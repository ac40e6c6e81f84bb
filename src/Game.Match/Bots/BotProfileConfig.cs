namespace Game.Match.Bots;

/// <summary>How a bot fights, moves and decides. Distances are in world units, chances and shares from 0 to 1.</summary>
public sealed partial class BotProfileConfig
{
    // Target bot
    [Field] public bool DisableAutoAttack { get; set; }
    [Field] public float AttackBotAngleError { get; set; } = 5;
    [Field] public float AttackBotMinAngleError { get; set; }
    [Field] public float MaxAttackBotTargetProb { get; set; } = 1;
    [Field] public float MaxAttackBotDistance { get; set; } = 60;
    [Field] public float AttackBotTargetProbExponent { get; set; } = 0.3f;
    [Field] public float AttackBotCooldownInSec { get; set; } = 2;
    /// <summary>Factor on the chance to shoot at other bots at the start of a match. It falls to 1 as players fall.</summary>
    [Field] public float AttackBotRashness { get; set; } = 1;
    [Field] public int AttackBotPastInMillisec { get; set; } = 667;

    // Target player
    [Field] public float AttackPlayerAngleErrorMultiplier { get; set; } = 2;
    /// <summary>Angle in degrees by which shots miss a player nearby.</summary>
    [Field] public float AttackPlayerAngleError { get; set; } = 20;
    [Field] public float AttackPlayerMinAngleError { get; set; } = 3;
    [Field] public float MaxAttackPlayerTargetProb { get; set; } = 1;
    [Field] public float MaxAttackPlayerDistance { get; set; } = 35;
    [Field] public float AttackPlayerTargetProbExponent { get; set; } = 1.5f;
    [Field] public float AttackPlayerCooldownInSec { get; set; } = 3;
    /// <summary>
    /// Delay with which a bot sees a player. A negative value makes it aim ahead, to
    /// where the player will be when the shot arrives, but by no more than this time.
    /// </summary>
    [Field] public int AttackPlayerPastInMillisec { get; set; } = 833;
    /// <summary>Seconds without a wound after which no shot misses a healthy player; 0 for never.</summary>
    [Field] public float AttackPlayerPatienceInSec { get; set; }
    /// <summary>
    /// Seconds without a wound after which no shot misses a player who is nearly dead and has no med-kit. At half of the health it
    /// has changed by an eighth. Set both values, because 0 here would not spare the player at all.
    /// </summary>
    [Field] public float AttackHurtPlayerPatienceInSec { get; set; }
    [Field] public float AttackPlayerInBush { get; set; }
    /// <summary>Remaining share of the aiming error and the hesitation towards players who have hurt no one for a long time.</summary>
    [Field] public float AttackHarmlessPlayerMercy { get; set; } = 1;
    /// <summary>Seconds without a shot at a player after which a bot nearby fires a warning shot; 0 for never.</summary>
    [Field] public float WarnSparedPlayerAfterInSec { get; set; }
    /// <summary>Seconds for which a bot attacks only the player who hurt it, at every chance; 0 for never.</summary>
    [Field] public float AttackBackForSec { get; set; }

    // Movement rules
    [Field] public int DistancePointsThreshold { get; set; } = 7;
    [Field] public int TargetMinPoints { get; set; } = -5;
    [Field] public int TargetMaxPoints { get; set; } = 5;
    [Field] public float PositionScoreGuardMultiplier { get; set; } = 1;
    [Field] public float PositionScorePlayerMultiplier { get; set; } = 1;
    /// <summary>Factor on the distance to other bots that are almost dead. Below 1 they attract the bot.</summary>
    [Field] public float PositionScoreBeatenMultiplier { get; set; } = 1;
    [Field] public float EnemyNotTargetWeight { get; set; } = 0.5f;
    [Field] public int FleePoints { get; set; } = 10;
    [Field] public float FleeHealthThreshold { get; set; } = 0.3f;
    [Field] public int TargetLocationAngle { get; set; } = 60;
    [Field] public float GuardSeekPlayerIsInRangeRadius { get; set; } = 10;
    [Field] public bool DisableWalk { get; set; }

    // Scan rules
    [Field] public bool DisableScan { get; set; }
    [Field] public float SelectTargetInGrassProb { get; set; } = 0.7f;
    [Field] public float ScanPlayerRange { get; set; } = 20;
    [Field] public float ScanTargetCooldown { get; set; } = 3;
    [Field] public float ScanTargetLockCooldown { get; set; } = 10;
    [Field] public float ReactionTimeAfterSetTarget { get; set; } = 0.7f;
    [Field] public float LowLifeThreshold { get; set; } = 0.3f;
    [Field] public float LowLifeMultiplier { get; set; } = 0.3f;

    // Droppable rules
    [Field] public float SelectPotionProb { get; set; } = 0.7f;
    [Field] public float SelectWeaponProb { get; set; } = 0.7f;
    [Field] public float SelectConsumableProb { get; set; } = 1;
    [Field] public float DroppableCheckPlayerRange { get; set; } = 5;
    [Field] public float ScanDropRange { get; set; } = 16;
    [Field] public float ChooseKitOverWeaponHealthThreshold { get; set; } = 0.5f;

    // Heal rules
    /// <summary>Give the bot a med-kit when it is hurt among the last players.</summary>
    [Field] public bool SavesMedKit { get; set; }
    [Field] public float LowHealthPercentThreshold { get; set; } = 0.5f;
    [Field] public float DoHealProb { get; set; } = 0.05f;

    // Bomb rules
    [Field] public float CheckInsideDamageArea { get; set; } = 0.6f;
    [Field] public float RunFromBombHealthThreshold { get; set; } = 0.9f;

    // Consumable rules
    [Field] public float UseConsumableCooldown { get; set; } = 3;

    // Special rules
    [Field] public float SpecialProb { get; set; } = 0.04f;
    /// <summary>Chance while the target is no player, where it is larger than <see cref="SpecialProb"/>.</summary>
    [Field] public float SpecialAtBotProb { get; set; }

    // Sticker
    [Field] public float StickerChance { get; set; } = 0.0002f;

    // Team rules
    [Field] public float HelpTeamCheckPlayerRange { get; set; } = 12;
    [Field] public float FollowTeamFactor { get; set; } = 0.5f;
    [Field] public float AllowedTeamRadius { get; set; } = 12;

    // Red zone rules
    [Field] public float AcceptedRedZoneInsideBorder { get; set; } = 5;
    [Field] public float AcceptedRedZoneLifeThreshold { get; set; } = 0.7f;
    [Field] public float RedZoneWeight { get; set; } = 0.5f;
    [Field] public int RedZonePoints { get; set; } = 10;
}
