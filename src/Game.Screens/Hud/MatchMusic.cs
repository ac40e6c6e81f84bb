/*
 * Steers the music of a running match through named stages and plays a whistle for guards that
 * enter the picture. Update waits until the match runs, calls Begin once and then lets LookAround
 * choose a stage from the number of visible enemies. Referee messages about deaths arrive
 * independently of that and can select the last fight or the defeat. Both paths end in
 * SetMusicStage, whose latch decides whether a change still counts.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Screens.Hud;

/// <summary>Adapts the music to the fight, and lets a guard whistle when it comes into view.</summary>
public sealed partial class MatchMusic : Behaviour, IMatchRefereeObserver
{
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const float SecondsBetweenLooks = 2;
    private const int LastFighters = 10;
    private const string LastFight = "Combat_Final";

    [Field] private OwnPlayer _own = null!;

    /// <summary>
    /// Guards that were in view at the latest look. A guard leaves the set when a look finds it out
    /// of view, so it whistles again on its next entry.
    /// </summary>
    private readonly HashSet<SceneObject> _guardsOnSight = [];
    /// <summary>
    /// Starts at 0, so the first look comes with the first Update of a running match instead of two
    /// seconds later.
    /// </summary>
    private double _nextLook;
    private bool _hasBegun;
    private bool _reachedFinalStage;

    public void OnSomeoneDies(SomeoneDiesStruct data) => Follow(data.PlayersCount + data.GuardsCount);

    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
        // Runs before the defeat is handled: if this death brings the last fight, the stage is
        // already locked and "Lose" changes nothing.
        Follow(data.PlayersCount + data.GuardsCount);
        if (data.PlayerDied)
            SetMusicStage("Lose");
        else if (MainPlayer?.Behaviour is var player && player.Exists() && player.GetComponent<CharacterSoundController>() is var voice && voice.Exists())
            voice.KillOpponent();
    }

    protected override void Start()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.AddObserver(this);

        SetMusicStage("Tension");
    }

    protected override void OnDestroy()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);
    }

    protected override void Update()
    {
        if (!Core.Exists() || !GameCore.Enabled || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        if (!_hasBegun)
            Begin();

        if (Runtime.Current.Time.Now < _nextLook)
            return;

        _nextLook = Runtime.Current.Time.Now + SecondsBetweenLooks;
        LookAround();
    }

    private void Begin()
    {
        _hasBegun = true;
        if (Core is { CurrentRuleset: RulesetDataTDM })
            SoundsManager.PlayMusic(SoundType.MusicTdmStart, SoundType.MusicTdmStop);
    }

    private void Follow(int fighters)
    {
        // The count is multiplied by the team size, 1 without a team manager: in teams of 3, 3
        // fighters give 9 and start the last fight, while 4 give 12 and do not.
        if (fighters * (GameCore.TeamManager?.TeamSize ?? 1) <= LastFighters)
            SetMusicStage(LastFight);
    }

    private void LookAround()
    {
        var camera = GameplayCameraController.Main;
        if (!camera.Exists())
            return;

        SetMusicStage(camera.CountVisiblePlayers(IsEnemy) switch
        {
            < 1 => "Tension",
            < 3 => "Combat_Low",
            _ => "Combat_High",
        });
        foreach (var player in MainPlayer?.SpawnedPlayers ?? [])
        {
            if (!player.Exists() || player.GetComponent<PlayerController>() is not { IsGuard: true })
                continue;

            // Add returns true only for a guard that was not yet in the set, which keeps a guard
            // who stays in view from whistling at each look.
            if (!camera.IsInView(player.Transform.Position))
                _guardsOnSight.Remove(player);
            else if (_guardsOnSight.Add(player))
                SoundsManager.Play(SoundType.GameplayGuardWhistle, player);
        }
    }

    /// <summary>
    /// An object without a network identity does not count as an enemy, nor do the own player and
    /// teammates.
    /// </summary>
    private bool IsEnemy(SceneObject player) =>
        player.GetComponent<NetworkIdentity>() is { } other && other.NetId != _own.NetId && !_own.IsTeammate(other.NetId);

    /// <summary>Changes the music. That of the last fight stays until the end.</summary>
    private void SetMusicStage(string stage)
    {
        if (_reachedFinalStage)
            return;

        _reachedFinalStage = stage == LastFight;
        SoundsManager.SetState("Combat", stage);
    }
}
