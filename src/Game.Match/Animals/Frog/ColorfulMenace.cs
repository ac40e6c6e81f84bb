/*
 * Keeps a poison aura around the frog, decided on the server. Each tick, FixedUpdateLoop either
 * rests, if the frog is hindered, or lets the overlapper check the surroundings; the overlapper
 * filters with IsExposed and reports arrivals to Meet and departures to Part. Meet poisons enemies
 * or the weapons of friends and records them in two dictionaries, which Part and Release use to
 * end exactly those effects. Clients only show the aura, through RpcShow.
 */
using Engine.Network;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Platform.Objects;
using Game.Platform.Physics;

namespace Game.Match.Animals;

/// <summary>Poisons enemies near the frog, and the weapons of allies near it.</summary>
/// <remarks>Inactive while the frog is stunned, in a barrel, knocked down or dead.</remarks>
public sealed partial class ColorfulMenace : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private const string Passive = nameof(ColorfulMenace);
    /// <summary>
    /// Goes into the attributes of both poisons, so a change affects the aura and the weapons
    /// alike.
    /// </summary>
    private const int TicksBetweenWounds = 20;

    [Field] private ColorfulMenaceProperties _properties = null!;
    [Field] private StatusBehaviour _poison = null!;
    [Field] private StatusBehaviour _weaponPoison = null!;

    /// <summary>
    /// Remembers who is inside between checks, so it has to be cleared together with the two
    /// dictionaries; otherwise players still nearby would not be met again.
    /// </summary>
    private readonly SphereOverlapper _around = new();
    /// <summary>
    /// Holds only enemies whose poison this frog added itself; one who was immune or already
    /// poisoned has no entry, and nothing is faded when they leave.
    /// </summary>
    private readonly Dictionary<PlayerController, IStatusBehaviourInstance> _enemies = [];

    /// <summary>Allies nearby, with the id that removes the poison from their shots.</summary>
    private readonly Dictionary<PlayerController, int> _friends = [];

    private bool _isActive;

    public ColorfulMenace()
    {
        _around.OnFilter += IsExposed;
        _around.OnEnter += Meet;
        _around.OnExit += Part;
    }

    /// <summary>
    /// A missing health or movement component also counts as hindered.
    /// </summary>
    private bool IsHindered =>
        GetComponent<HealthController>() is not { } health || health.IsDead()
        || GetComponent<MovementController>() is not { } movement || movement.IsLockedStunOnTick(Tick)
        || IsInBarrel(this);

    public void FixedUpdateLoop()
    {
        if (!IsServer || !Core.RefereeHolder.MatchReferee.Exists() || !Core.RefereeHolder.MatchReferee.State.HasStarted())
            return;

        if (IsHindered)
        {
            Rest();
            return;
        }

        // Switch sends a call to clients, so it runs only when the state changes and not on each
        // tick.
        if (!_isActive)
            Switch(isActive: true);

        _around.Check(Transform.Position, _properties.Radius, GameplayHelper.PlayerDamageMask);
    }

    /// <summary>
    /// Players still near the frog would otherwise keep their effects without Fade or CleanWeapon
    /// ever being called for them.
    /// </summary>
    protected override void OnDestroy()
    {
        Release();
        base.OnDestroy();
    }

    [ClientCall(LastsUntil = nameof(RpcShow))] private partial void RpcShow(bool isActive);

    private static bool IsInBarrel(Component player) => player.GetComponent<VisibilityController>() is { } visibility && visibility.HasType(VisibilityType.Barrel);

    /// <summary>
    /// A player who dies, enters a barrel or changes sides fails this test although still within
    /// the radius, and so counts as having left.
    /// </summary>
    private bool IsExposed(Collider collider) =>
        collider.SceneObject != SceneObject
        && collider.GetComponent<PlayerController>() is { } player && !HasChangedSides(player)
        && collider.GetComponent<HealthController>() is { } health && !health.IsDead()
        && !IsInBarrel(collider);

    /// <summary>Whether a guard has been won over, or has lost its master, since the frog met it. Like somebody who has left, it is then met again.</summary>
    private bool HasChangedSides(PlayerController player) => IsFriend(player) ? _enemies.ContainsKey(player) : _friends.ContainsKey(player);

    private bool IsFriend(PlayerController player) => Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false);

    private void Meet(ReadOnlySpan<Collider> colliders)
    {
        foreach (var collider in colliders)
        {
            var player = collider.GetComponent<PlayerController>()!;
            if (IsFriend(player))
                PoisonWeapon(player);
            else
                Poison(player);
        }
    }

    private void Part(ReadOnlySpan<Collider> colliders)
    {
        foreach (var collider in colliders)
        {
            if (!collider.Exists() || collider.GetComponent<PlayerController>() is not { } player)
                continue;

            // Both dictionaries are tried instead of asking for the team, because a player who
            // changed sides still has the effect of the former side.
            if (_enemies.Remove(player, out var poison))
                Fade(poison);
            if (_friends.Remove(player, out var shot))
                CleanWeapon(player, shot);
        }
    }

    private void Poison(PlayerController enemy)
    {
        if (enemy.SceneObject.IsImmune || enemy.GetComponent<StatusSystem>() is not { } statuses)
            return;

        // An enemy who still has the poison from before does not get it a second time.
        if (statuses.Add(_poison, null, NetId, WoundsOf(_properties.AuraPoisonDamage), EffectType.SnakePoisonFangs) is { } poison)
            _enemies[enemy] = poison;
    }

    private void PoisonWeapon(PlayerController friend)
    {
        // A second entry for the same friend would overwrite the first id, and the first poison
        // could then no longer be removed from the shots.
        if (_friends.ContainsKey(friend) || friend.GetComponent<StatusShootProvider>() is not { } shots)
            return;

        _friends[friend] = shots.AddStatusToShoot(
            _weaponPoison, ToTicksFromSeconds(_properties.WeaponPoisonDuration), NetId, WoundsOf(_properties.WeaponPoisonDamage), EffectType.SnakePoisonFangs, VisualEffectWeapon.Poison);
        friend.NotifyEffect(EffectType.PoisonHands, 0, shouldStop: false, lasts: true);
    }

    private Dictionary<string, float> WoundsOf(int damage) => new()
    {
        [StatusAttributes.DamageTick] = TicksBetweenWounds,
        [StatusAttributes.Damage] = damage,
        [StatusAttributes.AttackerId] = NetId,
    };

    /// <summary>
    /// Replaces the duration of a running poison, which was added without one, so that it ends a
    /// set time after contact is lost: 1.5 seconds by default.
    /// </summary>
    private void Fade(IStatusBehaviourInstance poison) => poison.SetTicksDuration(ToTicksFromSeconds(_properties.AuraPoisonDuration));

    private void CleanWeapon(PlayerController friend, int shot)
    {
        if (friend.GetComponent<StatusShootProvider>() is { } shots)
            shots.RemoveStatusToShoot(shot, _properties.WeaponBuffDuration);

        if (friend.IsServer)
            friend.NotifyEffect(EffectType.PoisonHands, 0, shouldStop: true, lasts: true);
    }

    private void Rest()
    {
        if (!_isActive)
            return;

        Switch(isActive: false);
        Release();
    }

    /// <summary>Ends the effect on all players nearby as if they had left. Those still there are then treated as new.</summary>
    private void Release()
    {
        _around.Clear();
        foreach (var poison in _enemies.Values)
            Fade(poison);

        foreach (var (friend, shot) in _friends)
        {
            // Part skips colliders that no longer exist, so a friend destroyed near the frog can
            // still be listed here.
            if (friend.Exists())
                CleanWeapon(friend, shot);
        }

        _enemies.Clear();
        _friends.Clear();
    }

    private void Switch(bool isActive)
    {
        _isActive = isActive;
        RpcShow(isActive);
    }

    private void OnRpcShow(bool isActive)
    {
        if (isActive)
            SceneObject.StartPassive(new SpecialProperties(Passive, Radius: _properties.Radius));
        else
            SceneObject.StopPassive(new SpecialProperties(Passive));
    }
}
