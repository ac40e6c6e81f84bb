using System.ComponentModel;
using System.Numerics;
using Game.Account.Modes;
using Game.Match.Arena;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Cheats;
using Game.Platform.Preferences;

namespace Game.Match.Cheats;

/// <summary>Skills that testers can use against themselves.</summary>
public enum SelfHitSkill
{
    ChargedDash,
    Roar,
    AuraDamage,
    AuraSpeed,
    AuraHeal,
    SpawnLog,
}

/// <summary>Options with which developers change matches and their connections.</summary>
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

    /// <summary>Whether players in matches of this process cannot be hurt.</summary>
    [Category(Debug)] public bool FullLife { get; set; }

    /// <summary>Hide the user interface of matches.</summary>
    [Category(Debug), Bind] public partial bool NoGameUI { get; set; }

    /// <summary>Use the alternative layout of the sticks for four weapons, from the next match on.</summary>
    [Category(Debug)]
    public bool UseOctopusAlternativeUI
    {
        get => PlayerPreferences.HasOtherOctopusControls;
        set => PlayerPreferences.HasOtherOctopusControls = value;
    }

    [Category(Debug), UsedBy] public bool ZeroCooldown { get; set; }
    [Category(Debug), UsedBy("LocalMatch")] public ArenaType LocalMatchArena { get; set; }

    /// <summary>Dizziness spoils the player's aim instead of making the player drunk.</summary>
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

    /// <summary>Show other players with a fixed delay of <see cref="Lerp"/> ticks, whatever the network needs.</summary>
    [Category(Networking)] public bool UseCustomLerp { get; set; }

    [Category(Networking), NumberRange(0, LongestLerp)] public short Lerp { get; set => field = Math.Clamp(value, (short)0, (short)LongestLerp); }

    /// <summary>Make the first <see cref="FallbackLevel"/> ways to connect to a match server fail, so that the next one is tried.</summary>
    [Category(Networking)] public bool ForceFallback { get; set; }

    [Category(Networking)] public int FallbackLevel { get; set; } = 1;

    /// <summary>Let the server tell clients about statuses and every change of the selected ones.</summary>
    public bool StatusSystemDebug { get; set; }

    /// <summary>Keys of the selected statuses, in the order of selection.</summary>
    public List<int> SelectedStatusSystemBehaviours { get; } = [];

    /// <summary>Keys of the selected status values, in the order of selection.</summary>
    public List<int> SelectedStatusSystemValues { get; } = [];

    /// <summary>
    /// True if this process is the server of a zone. Changing the zone of a remote server would only change its look here, not its damage.
    /// </summary>
    [Browsable(false)] public bool HasRedZone => FindZone() is var zone && zone.Exists() && zone.IsServer;

    /// <summary>Reopens the zone.</summary>
    [Category(Sandbox), When(nameof(HasRedZone))] public void ResetRedZone() => Restart(null);

    /// <summary>Reopens the zone and lets it close in on the player.</summary>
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
