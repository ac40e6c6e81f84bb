/*
 * Holds the values that testers set before pressing the buttons of a running match, and the
 * switches for debug displays. The Buttons attributes list methods by name under a heading, and
 * UsedBy on a property names the buttons that take it as input. Both are plain strings, so
 * renaming a method means changing them here too. The values start from the initializers below,
 * except ShowLevelOnGameplay, which passes through to the player preferences.
 */
using System.ComponentModel;
using Game.Match.Animals;
using Game.Platform.Cheats;
using Game.Platform.Preferences;

namespace Game.Match.Cheats;

/// <summary>Options for testers in a running match.</summary>
[DebugPage(DebugPages.QA)]
[Buttons(
    "Gameplay", "ForceStartMatch", "KillAllBots", "KillMe", "Leave1BotAlive", "ToggleAllBotsMovement", "ToggleAllBotsAttack", "ToggleRedZone", "UpgradeFirstWeapon", "DowngradeFirstWeapon",
    "UpgradeSecondWeapon", "DowngradeSecondWeapon", "UpgradeThirdWeapon", "DowngradeThirdWeapon", "DropAllConsumables", "WinTDMMatch", "LoseTDMMatch", "ForceReconnectAsSpectator", "ForceServerError")]
[Buttons(Health, "GiveShield", "GiveSelfShield", "ReduceMaxHealth", "ResetMaxHealth", "TakeDamage", "HealMe")]
[Buttons(Spawn, "SpawnUniqueGuard", "SpawnGuard")]
[Buttons(SpawnBot, "SpawnBot", "UnspawnBot")]
[Buttons(DebugBot, "SpawnDebugBot")]
[Buttons("Logging", "LogCharacterSpeed")]
[Buttons("Switch Character", "SwitchToCharacter")]
[Buttons("Camera", "LockCamera", "FreeCamera", "ToggleUI")]
public sealed partial class DebugOptionsQA
{
    /// <summary>
    /// Serves both as the heading of the buttons and as the category of their values, which keeps
    /// the two under one name.
    /// </summary>
    private const string Health = "Health";
    private const string Spawn = "Spawn";
    private const string SpawnBot = "Spawn Bot";
    private const string DebugBot = "Spawn Debug Bot";
    /// <summary>
    /// No Buttons attribute uses this category or the two below, which hold only switches.
    /// </summary>
    private const string DamageDebug = "Damage Debug";
    private const string HealthDebug = "Health Debug";
    private const string HealDebug = "Heal Debug";

    [Dependency] private partial PlayerPreferencesVolatile Preferences { get; }

    /// <summary>
    /// The range is only metadata: the setter itself accepts any number, so code that assigns the
    /// property is not held to 0 to 600.
    /// </summary>
    [Category(Health), NumberRange(0, 600), UsedBy("GiveShield", "GiveSelfShield")] public int ShieldAmount { get; set; } = 300;
    /// <summary>
    /// Applies to GiveShield only, while the amount above also serves GiveSelfShield.
    /// </summary>
    [Category(Health), NumberRange(0, 100), UsedBy("GiveShield")] public int ShieldRange { get; set; } = 10;
    [Category(Health), NumberRange(0, 20), UsedBy("ReduceMaxHealth")] public float MaxHealthReduction { get; set; } = 10;
    [Category(Health), NumberRange(0, 1000), UsedBy("TakeDamage", "HealMe")] public int HealthAmount { get; set; } = 300;

    [Category(Spawn), NumberRange(0, 2500), UsedBy("SpawnGuard")] public int AverageMatchTrophies { get; set; } = 300;

    /// <summary>
    /// The values of this category describe the bot for two buttons: SpawnDebugBot takes them too,
    /// although it has a group of its own.
    /// </summary>
    [Category(SpawnBot), UsedBy("SpawnBot", "SpawnDebugBot")] public CharacterEnum BotCharacter { get; set; }
    /// <summary>
    /// Starts at 1 because the range does; an int's default of 0 would lie outside it.
    /// </summary>
    [Category(SpawnBot), NumberRange(1, 19), UsedBy("SpawnBot", "SpawnDebugBot")] public int BotLevel { get; set; } = 1;
    [Category(SpawnBot), NumberRange(1, 25000), UsedBy("SpawnBot", "SpawnDebugBot")] public int PlayerTrophies { get; set; } = 300;
    [Category(SpawnBot), NumberRange(1, 25000), UsedBy("SpawnBot", "SpawnDebugBot")] public int CharTrophies { get; set; } = 300;
    [Category(SpawnBot), UsedBy("SpawnBot", "SpawnDebugBot")] public bool IsAlly { get; set; }
    [Category(SpawnBot), UsedBy("SpawnBot", "SpawnDebugBot")] public bool UsePrimal { get; set; }

    [Category(DebugBot), UsedBy("SpawnDebugBot")] public float AutomatedBehaviourInterval { get; set; } = 2;
    [Category(DebugBot), UsedBy("SpawnDebugBot")] public bool UseWeapons { get; set; }

    /// <summary>
    /// UsedBy without names marks a switch that no button takes as input.
    /// </summary>
    [Category(DamageDebug), UsedBy] public bool ShowDamage { get; set; }
    [Category(DamageDebug), UsedBy] public bool ShowLevelDamageYellow { get; set; }
    [Category(DamageDebug), UsedBy] public bool ShowInitialDamageBlue { get; set; }
    [Category(DamageDebug), UsedBy] public bool ShowDamageOrigin { get; set; }
    [Category(DamageDebug), UsedBy] public bool ShowAttackerName { get; set; }

    /// <summary>Show each animal's level beside its badge, from the next time that the badge appears.</summary>
    [Category(HealthDebug)]
    public bool ShowLevelOnGameplay
    {
        // Reads the preference each time instead of keeping a copy, so a change made elsewhere
        // shows here at once.
        get => Preferences.ShowLevelOnGameplay;
        set => Preferences.ShowLevelOnGameplay = value;
    }

    [Category(HealthDebug), UsedBy] public bool ShowCurrentHealth { get; set; }
    [Category(HealthDebug), UsedBy] public bool ShowHealthPercentageYellow { get; set; }
    [Category(HealthDebug), UsedBy] public bool ShowHealthAndShieldPercentageBlue { get; set; }

    [Category(HealDebug), UsedBy] public bool FinalHealAmount { get; set; }
    [Category(HealDebug), UsedBy] public bool InitialHealAmountRed { get; set; }
    [Category(HealDebug), UsedBy] public bool HealPercentBlue { get; set; }
    [Category(HealDebug), UsedBy] public bool StatusHealPercentYellow { get; set; }
    [Category(HealDebug), UsedBy] public bool HealOrigin { get; set; }

    /// <inheritdoc cref="DebugOptionsCheats.FullLife"/>
    [Category("Local Match")] public bool FullLife { get; set; }

    [Category("Cooldown Debug"), UsedBy] public bool ShowCooldown { get; set; }
}
