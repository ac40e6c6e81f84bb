using System.Numerics;
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Players;

/// <summary>Counts a player's actions in a match, and stores the result.</summary>
[Reusable]
public sealed partial class PlayerStatsController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGround, IKill, IAttacker, IHealth
{
    private const int TicksUntilMoving = 2;
    private const float SameSpot = 1e-6f;

    private readonly List<PlayerStatsKillData> _killsData = [];

    /// <summary>On the server, the biomes of this player and of each victim at the last hit. In teams, the victim dies later, when this player may be elsewhere.</summary>
    private readonly Dictionary<SceneObject, (string Own, string Other)> _placesOfHits = [];

    private BiomeController? _biome;
    private HealthController? _health;
    private Vector3 _lastPosition;
    private bool _wasInWater;
    private float _ran;
    private float _swam;
    private int _ticksStandStill;
    private int _maxTicksStandStill;

    [Sync] public partial byte Kills { get; private set; }
    [Sync] public partial byte Respawns { get; private set; }

    /// <summary>Not counted. The property only keeps the wire format, as clients expect it at this place.</summary>
    [Sync] public partial byte Revives { get; private set; }

    /// <summary>The number of teammates whom the player has revived.</summary>
    [Sync] public partial byte RevivesOthers { get; private set; }

    /// <summary>The tick at which the player died; 0 while they live.</summary>
    [Sync] public partial int DeadTime { get; private set; }

    [Sync] public partial PlayerGameResultType GameResult { get; private set; }

    public int KillsGuard { get; private set; }
    public int KillsBots { get; private set; }
    public int KillsRealPlayers => Kills - KillsGuard - KillsBots;
    public int MedkitsUsed { get; private set; }
    public IReadOnlyList<PlayerStatsKillData> KillsData => _killsData;

    /// <summary>The tick at which the player last damaged somebody; 0 for never.</summary>
    internal int LastStrikeTick { get; private set; }

    /// <summary>The tick at which the player was last damaged; 0 for never.</summary>
    internal int LastWoundTick { get; private set; }

    /// <summary>The distance run on land, in world units.</summary>
    public int MilesRan => (int)_ran;

    public int MilesSwan => (int)_swam;

    /// <summary>The longest time in seconds without a step.</summary>
    internal int SecondsStandStill => _maxTicksStandStill / GameConstants.TicksPerSecond;

    public int TimeSurvivedInSeconds => (DeadTime > 0 ? DeadTime : Tick) / GameConstants.TicksPerSecond;

    public void GroundPlayer(SceneObject player)
    {
        if (IsServer)
            _placesOfHits[player] = FindPlaces(player);
    }

    public void KillPlayer(SceneObject player, bool otherOnRedzone)
    {
        var victim = player.GetComponent<PlayerController>();
        var (own, other) = _placesOfHits.Remove(player, out var places) ? places : FindPlaces(player);
        Kills++;
        _killsData.Add(new PlayerStatsKillData(own, other, victim.Exists() ? victim.Profile?.CharacterKey ?? "" : "", otherOnRedzone));
        if (!victim.Exists())
            return;

        if (victim.IsGuard)
            KillsGuard++;
        else if (victim.IsBot)
            KillsBots++;
    }

    public void OnCauseDamage(AttackerCauseDamageData data)
    {
        if (data.FinalDamage > 0)
            LastStrikeTick = Tick;
    }

    /// <summary>On the server, sets the result of the match for the player, and sends it to all clients.</summary>
    public void SetPlayerResultType(PlayerGameResultType gameResult) => GameResult = gameResult;

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (IsServer)
            DeadTime = Tick;
    }

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!origin.IsArenaFire())
            LastWoundTick = Tick;
    }

    public void OnHealed(ChangeHealthOrigin origin)
    {
        if (origin.IsHealConsumable())
            MedkitsUsed++;
    }

    /// <summary>The jump to the place of the respawn is no run.</summary>
    public void OnRespawn() => _lastPosition = Transform.Position;

    public void FixedUpdateLoop()
    {
        var referee = GameCore.MatchReferee;
        if (referee.Exists() && referee.State == MatchState.Running && referee.TicksSinceMatchStarted > TicksUntilMoving)
            CountStep(Vector3.Distance(Transform.Position, _lastPosition));

        _lastPosition = Transform.Position;
        _wasInWater = _biome.Exists() && _biome.CurrentBiome.IsWater();
    }

    protected override void AwakeCallback()
    {
        _biome = GetComponent<BiomeController>();
        _health = GetComponent<HealthController>();
        _lastPosition = Transform.Position;
    }

    protected override void StartServerCallback()
    {
        if (!_health.Exists())
            return;

        _health.OnReviveOther += () => RevivesOthers++;
        _health.OnRespawn += () => Respawns++;
    }

    private void OnGameResultChanging(PlayerGameResultType result)
    {
        foreach (var observer in SceneObject.Each<IPlayerGameResult>())
        {
            if (result == PlayerGameResultType.Winner)
                observer.OnPlayerWin();
            else if (result == PlayerGameResultType.Loser)
                observer.OnPlayerLost();
        }
    }

    private void CountStep(float distance)
    {
        if (distance < SameSpot)
        {
            _maxTicksStandStill = Math.Max(_maxTicksStandStill, ++_ticksStandStill);
            return;
        }

        _ticksStandStill = 0;
        if (_wasInWater)
            _swam += distance;
        else
            _ran += distance;
    }

    private (string Own, string Other) FindPlaces(SceneObject victim) => (BiomeOf(_biome), BiomeOf(victim.GetComponent<BiomeController>()));

    private static string BiomeOf(BiomeController? biome) => (biome.Exists() ? biome.CurrentBiome : BiomeType.None).StrId();
}
