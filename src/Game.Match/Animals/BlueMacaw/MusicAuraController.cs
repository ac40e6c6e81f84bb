using Engine.Network;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>
/// Lets the macaw play songs for the players around it, which heal or speed
/// up allies or damage enemies. The player can change the song at any time.
/// </summary>
public sealed partial class MusicAuraController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth, ISustainedSkill
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const int MostListeners = 50;
    private const int TicksBetweenChecks = 2;

    [Field] private MusicAuraProperties _properties = null!;

    private readonly Collider[] _near = new Collider[MostListeners];
    private readonly List<Listener> _listeners = [];
    private GameInventoryController _inventory = null!;
    private int _endTick;
    private int _nextCheckTick;
    private int _nextBeatTick;
    private short _addedMilliseconds;

    /// <summary>Raised on the server when the list of listeners was updated.</summary>
    public event Action? OnMusicAuraUpdate;

    /// <summary>Raised on the server when another song starts and the listeners are reset.</summary>
    public event Action? OnMusicAuraClear;

    /// <summary>Raised on the server when the music ends.</summary>
    public event Action? OnMusicAuraEnd;

    [Sync] public partial MusicAuraType ActiveMusicAura { get; private set; }

    public MusicAuraProperties Properties => _properties;

    public bool IsActive => ActiveMusicAura != MusicAuraType.None;

    /// <summary>On the server, whether the music ended so recently that the macaw's client may not have known it when it sent its input.</summary>
    public bool HasJustEnded => !IsActive && Tick - _endTick < GameConstants.TicksPerSecond;

    private bool Heals => ActiveMusicAura is MusicAuraType.Heal or MusicAuraType.All;

    private bool Speeds => ActiveMusicAura is MusicAuraType.Speed or MusicAuraType.All;

    private bool Hurts => ActiveMusicAura is MusicAuraType.Damage or MusicAuraType.All;

    /// <summary>On the server, starts the music with a song.</summary>
    public void Play(SkillProfile skill, MusicAuraType song)
    {
        if (!ServerOnly() || IsActive || song == MusicAuraType.None)
            return;

        var duration = skill.SkillData.Get<short>(NetworkDataType.Duration);
        _endTick = Tick + ToTicks(duration);
        ShowBar(_properties.BarColor);
        Begin(song);
    }

    /// <summary>On the server, changes the song.</summary>
    public void SetMusicAura(MusicAuraType song)
    {
        if (!ServerOnly() || !IsActive)
            return;

        if (song == MusicAuraType.None)
            End();
        else
            Begin(song);
    }

    /// <summary>On the server, extends the music by a number of milliseconds, and the cooldown by the same time.</summary>
    public void IncreaseAuraDuration(short ms)
    {
        if (!ServerOnly() || !IsActive || _inventory.GetSkillInSlot(InventorySlotType.Special) is not { } skill)
            return;

        var ticks = ToTicks(ms);
        _endTick += ticks;
        _inventory.SetSpecialReady(skill.SkillData.Get<int>(NetworkDataType.NextAvailableTick) + ticks);
        RpcLengthen(ms);
        ShowBar(_properties.BarColorEncore);
    }

    /// <summary>On the server, counts the other players on whom the present song has an effect.</summary>
    public int CountOtherAffectedPlayers()
    {
        var count = 0;
        foreach (var listener in _listeners)
        {
            var isServed = ActiveMusicAura switch
            {
                MusicAuraType.Heal or MusicAuraType.Speed => listener.IsAlly,
                MusicAuraType.Damage => !listener.IsAlly,
                _ => false,
            };
            if (isServed && listener.Player.SceneObject != SceneObject && !listener.Player.IsChild)
                count++;
        }

        return count;
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || !IsActive)
            return;

        if (Tick > _endTick || _inventory.IsLockedStunOnTick(InventorySlotType.Special))
        {
            End();
            return;
        }

        if (Tick >= _nextCheckTick)
        {
            _nextCheckTick = Tick + TicksBetweenChecks;
            LookWhoListens();
            OnMusicAuraUpdate?.Invoke();
        }

        if (Tick >= _nextBeatTick)
        {
            _nextBeatTick = Tick + ToTicksFromSeconds(_properties.TimeBetweenAuraEffects);
            Beat();
        }
    }

    void IHealth.OnFall() => End();

    protected override void AwakeCallback() => _inventory = GetComponent<GameInventoryController>()!;

    protected override void StartCallback() => Show(MusicAuraType.None, ActiveMusicAura);

    protected override void OnDestroy()
    {
        ForgetListeners();
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcLengthen(short milliseconds);

    [ClientCall] private partial void RpcEnd();

    private void OnRpcLengthen(short milliseconds) => Lengthen(milliseconds);

    private void OnRpcEnd() => Lengthen((short)-_addedMilliseconds);

    private void ShowBar(Color color) =>
        GetComponent<PlayerController>()!.ServerNotifyStartCooldownBar((_endTick - Tick) / (float)GameConstants.TicksPerSecond, color: color);

    /// <summary>Extends the skill's duration for the macaw's own player, who can select songs only within it.</summary>
    private void Lengthen(short milliseconds)
    {
        if (!IsLocalPlayer || _inventory.GetSkillInSlot(InventorySlotType.Special) is not { SkillData: var data })
            return;

        _addedMilliseconds += milliseconds;
        data.Set((short)(data.Get<short>(NetworkDataType.Duration) + milliseconds), NetworkDataType.Duration);
    }

    private void OnActiveMusicAuraChanging(MusicAuraType song) => Show(ActiveMusicAura, song);

    /// <summary>Passes both songs, the old and the new one, to the components that show the macaw or play its sounds.</summary>
    private void Show(MusicAuraType former, MusicAuraType song)
    {
        if (song != former)
            SceneObject.StartSpecial(new SpecialProperties($"{former} {song}", IsPlayerDead: GetComponent<HealthController>() is not { } health || health.IsDead()));
    }

    private void Begin(MusicAuraType song)
    {
        ForgetListeners();
        ActiveMusicAura = song;
        _nextBeatTick = Tick + ToTicksFromSeconds(_properties.TimeBetweenAuraEffects);
        OnMusicAuraClear?.Invoke();
        LookWhoListens();
    }

    private void End()
    {
        if (!IsServer || !IsActive)
            return;

        ForgetListeners();
        (ActiveMusicAura, _endTick) = (MusicAuraType.None, Tick);
        RpcEnd();
        GetComponent<PlayerController>()!.ServerNotifyStartCooldownBar(0);
        OnMusicAuraEnd?.Invoke();
    }

    private void LookWhoListens()
    {
        foreach (var listener in _listeners)
            listener.IsInside = false;

        var count = Physics.OverlapSphere(Transform.Position, _properties.Radius, _near, GameplayHelper.PlayerMask);
        foreach (var near in _near.AsSpan(0, count))
        {
            if (near.GetComponent<PlayerController>() is { } player && Hears(player))
                FindOrAdd(player).IsInside = true;
        }

        Array.Clear(_near);
        for (var i = _listeners.Count - 1; i >= 0; i--)
        {
            var listener = _listeners[i];
            if (!listener.IsInside)
            {
                listener.SlowDown();
                _listeners.RemoveAt(i);
            }
            else if (Speeds && listener.IsAlly)
            {
                listener.SpeedUp(_properties, NetId);
            }
        }
    }

    /// <summary>Songs have no effect on immune players.</summary>
    private bool Hears(PlayerController player) =>
        player.GetComponent<HealthController>() is { } health && !health.IsDead()
        && (player.SceneObject == SceneObject
            || (!player.SceneObject.IsDodging && !player.SceneObject.IsImmune));

    private Listener FindOrAdd(PlayerController player)
    {
        // A guard who has been won over stops listening as an enemy, and begins anew as an ally.
        var isAlly = player.SceneObject == SceneObject || Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false);
        foreach (var known in _listeners)
        {
            if (known.Player == player && known.IsAlly == isAlly)
                return known;
        }

        var listener = new Listener(player, isAlly);
        _listeners.Add(listener);
        return listener;
    }

    private void Beat()
    {
        // A player who is knocked down may end the music, which changes the list.
        for (var i = _listeners.Count - 1; i >= 0 && i < _listeners.Count; i--)
        {
            var listener = _listeners[i];
            if (!listener.Player.Exists() || listener.Player.GetComponent<HealthController>() is not { } health || health.IsDead())
                continue;

            if (listener.IsAlly && Heals)
                health.HealAmount(_properties.HealAmount, ChangeHealthOrigin.HealMusicAura, force: false);
            else if (!listener.IsAlly && Hurts)
                health.TakeDamage(_properties.DamageAmount, SceneObject, ChangeHealthOrigin.DamageSpecial, bypassInvincibility: false, isCritical: false);
        }
    }

    private void ForgetListeners()
    {
        foreach (var listener in _listeners)
            listener.SlowDown();

        _listeners.Clear();
    }

    /// <summary>A player within the range of the music.</summary>
    private sealed class Listener(PlayerController player, bool isAlly)
    {
        private IStatusBehaviourInstance? _speed;

        public PlayerController Player => player;

        public bool IsAlly => isAlly;

        public bool IsInside { get; set; }

        public void SpeedUp(MusicAuraProperties properties, uint source)
        {
            if (_speed == null && player.GetComponent<StatusSystem>() is { } statuses)
            {
                _speed = statuses.Add(
                    properties.AuraSpeedUpBehaviour, null, source, new Dictionary<string, float> { [StatusAttributes.Value] = properties.SpeedIncreaseTier }, EffectType.None);
            }
        }

        public void SlowDown()
        {
            if (player.Exists())
                _speed?.Remove();

            _speed = null;
        }
    }
}
