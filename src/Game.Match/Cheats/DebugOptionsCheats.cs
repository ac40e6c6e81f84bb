using System.ComponentModel;
using System.Numerics;
using Game.Account.Modes;
using Game.Match.Arena;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Cheats;
using Game.Platform.Preferences;

namespace Game.Match.Cheats;

/// <summary>What a player tries out on himself.</summary>
public enum SelfHitSkill
{
    ChargedDash,
    Roar,
    AuraDamage,
    AuraSpeed,
    AuraHeal,
    SpawnLog,
}

/// <summary>What developers can change about matches and their connections.</summary>
[DebugPage(DebugPages.Cheats)]
[Buttons(
    Debug, "LocalMatch", "LocalMatchWithTutorialRules", "LocalOnboardingMatch", "LocalDeathMatch", "KillMe", "KillAllBots", "ForceStartMatch", "ToggleAllBotsMovement", "ToggleAllBotsAttack",
    "ToggleRedZone", "DropHealthKit", "BarrelUp", "ToggleBlind", "GetDizzy", "ForceReconnectAsSpectator")]
[Buttons(Sandbox, "UpgradeFirstWeapon", "DowngradeFirstWeapon", "UpgradeSecondWeapon", "DowngradeSecondWeapon", "UpgradeThirdWeapon", "DowngradeThirdWeapon")]
[Buttons(SelfHit, "SelfHitSpecial")]
[Buttons(FindMatch, "TestFindMatch")]
[Buttons("Test", "TeamFightPerformanceTest", "GameplayPerformanceTest")]
[Buttons("MockedTeam", "ReceivedTeamInvite")]
public sealed partial class DebugOptionsCheats
{
    private const string Debug = "Debug";
    private const string Sandbox = "Sandbox";
    private const string SelfHit = "Self Hit";
    private const string FindMatch = "Test Find Match";
    private const string Upgrade = "Char Upgrade";
    private const string Networking = "Networking";
    private const int LongestLerp = 60;

    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>Players who come to a match of this program cannot be hurt.</summary>
    [Category(Debug)] public bool FullLife { get; set; }

    /// <summary>The next match shows itself and nothing else.</summary>
    [Category(Debug)] public bool NoGameUI { get; set; }

    /// <summary>The sticks for four weapons stand in another way in the next match.</summary>
    [Category(Debug)]
    public bool UseOctopusAlternativeUI
    {
        get => PlayerPreferences.HasOtherOctopusControls;
        set => PlayerPreferences.HasOtherOctopusControls = value;
    }

    [Category(Debug), UsedBy] public bool ZeroCooldown { get; set; }
    [Category(Debug), UsedBy("LocalMatch")] public ArenaType LocalMatchArena { get; set; }

    /// <summary>Who gets dizzy cannot shoot straight, in place of being drunk.</summary>
    [Category(Debug)] public bool UseDizzy { get; set; }

    [Category(Sandbox), DisplayName("RedZone Size"), NumberRange(-3300, 3300), Increment(300), UsedBy] public float RedZoneSizeAndVelocity { get; set; }

    [Category(SelfHit), UsedBy("SelfHitSpecial")] public SelfHitSkill SpecialSkill { get; set; }
    [Category(SelfHit), Increment(0.5), UsedBy("SelfHitSpecial")] public float HitDelay { get; set; } = 1;

    [Category(FindMatch), UsedBy("TestFindMatch")] public int NumberOfPlayers { get; set; } = 10;
    [Category(FindMatch), UsedBy("TestFindMatch")] public string GameMode { get; set; } = "solo";
    [Category(FindMatch), UsedBy("TestFindMatch")] public bool ShouldUseFixedNumberOfTrophies { get; set; } = true;
    [Category(FindMatch), UsedBy("TestFindMatch")] public int FixedTrophies { get; set; } = 200;
    [Category(FindMatch), UsedBy("TestFindMatch")] public bool ShouldUseFixedDSI { get; set; }
    [Category(FindMatch), UsedBy("TestFindMatch")] public int FixedDSI { get; set; }

    [Category(Upgrade), NumberRange(0, 3), UsedBy] public byte GroundSpeedUpgrade { get; set; }
    [Category(Upgrade), NumberRange(0, 3), UsedBy] public byte WaterSpeedUpgrade { get; set; }
    [Category("Primal Instincts"), UsedBy] public bool PrimalsEnabled { get; set; }

    /// <summary>Shows other players with a delay of <see cref="Lerp"/> ticks whatever the network needs.</summary>
    [Category(Networking)] public bool UseCustomLerp { get; set; }

    [Category(Networking), NumberRange(0, LongestLerp)] public short Lerp { get; set => field = Math.Clamp(value, (short)0, (short)LongestLerp); }

    /// <summary>Makes the first <see cref="FallbackLevel"/> ways to a match server fail, so that the next one is tried.</summary>
    [Category(Networking)] public bool ForceFallback { get; set; }

    [Category(Networking)] public int FallbackLevel { get; set; } = 1;

    /// <summary>Tells clients what statuses do, and of every change of the selected ones.</summary>
    public bool StatusSystemDebug { get; set; }

    /// <summary>The keys of the statuses to follow, in the order in which they were picked.</summary>
    public List<int> SelectedStatusSystemBehaviours { get; } = [];

    /// <summary>The keys of the status values to follow, in the order in which they were picked.</summary>
    public List<int> SelectedStatusSystemValues { get; } = [];

    /// <summary>There is a zone to try something out on. One whose server is elsewhere would only look different, and burn as before.</summary>
    [Browsable(false)] public bool HasRedZone => FindZone() is var zone && zone.Exists() && zone.IsServer;

    /// <summary>Opens the zone again.</summary>
    [Category(Sandbox), When(nameof(HasRedZone))] public void ResetRedZone() => Restart(null);

    /// <summary>Opens the zone again, and lets it close in on the player.</summary>
    [Category(Sandbox), When(nameof(HasRedZone))]
    public void CenterRedZoneToMe()
    {
        if (MainPlayer?.Behaviour is var player && player.Exists())
            Restart(player.Transform.Position);
    }

    private static RedZoneController? FindZone() => Runtime.Current.Scenes.FindFirst<RedZoneController>();

    private void Restart(Vector3? center)
    {
        var zone = FindZone();
        if (!zone.Exists())
            return;

        zone.ResetRedZone(center);
        RedZoneSizeAndVelocity = 0;
    }
}
