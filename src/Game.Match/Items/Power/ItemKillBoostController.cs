/*
 * Counts the wearer's kills up to the item's maximum in a synced number from which the boost
 * follows. For each counted kill the server raises the maximum health and applies the damage
 * status, and Grow sets the size on server and clients. Death takes the count back to 0, as does a
 * revival by others. AwakeCallback must come first, because Grow needs the health and the body's
 * first radius.
 */
using Engine.Network;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Items;

/// <summary>Raises its wearer's size, damage and maximum health with each kill, until the wearer dies.</summary>
[ItemAttr(Damage, MaxHealth, MaxKills, "item_level")]
public sealed partial class ItemKillBoostController : BaseItemController, IKill, IHealth
{
    private const string Damage = "kill_boost_damage_percentage";
    private const string MaxHealth = "kill_boost_max_health_percentage";
    private const string MaxKills = "kill_boost_max_kills";

    private HealthController _health = null!;
    private CapsuleCollider? _body;
    private float _bodyRadius;

    /// <summary>The number of kills that count for the boost.</summary>
    [Sync] public partial byte AmountOfKillsWithBoost { get; private set; }

    public int MaxKillsBoost => (int)Get(MaxKills);

    private static StatusBehaviour Boost => GameCore.Config.Load<StatusBehaviour>("KillBoostStatusBehaviour")!;

    public void KillPlayer(SceneObject player, bool otherOnRedzone)
    {
        if (!IsServer || _health.IsDead() || AmountOfKillsWithBoost >= MaxKillsBoost)
            return;

        Count((byte)(AmountOfKillsWithBoost + 1));
        _health.IncreaseMaxHealth(Get(MaxHealth), ChangeHealthOrigin.Unknown);
        // The status carries the total for all counted kills, not the step: at 0.05 per kill, the
        // third kill applies 0.15.
        if (GetComponent<StatusSystem>() is { } statuses)
            statuses.Apply(Boost, null, NetId, StatusAttributes.Of(Get(Damage) * AmountOfKillsWithBoost), EffectType.None);
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => Reset();

    /// <summary>Resets the boost after a revival by others. A wearer who revives without help keeps it.</summary>
    public void OnRevive()
    {
        if (_health.LastChangeHealthOrigin != ChangeHealthOrigin.HealReviveOnDeath)
            Reset();
    }

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>()!;
        _body = GetComponent<CapsuleCollider>();
        // Kept from before any growth, so that Grow scales the first radius and repeated calls do
        // not add up.
        _bodyRadius = _body.Exists() ? _body.Radius : 0;
    }

    protected override void StartCallback() => Grow(AmountOfKillsWithBoost, EffectType.InflatableMusclesInitialize);

    /// <summary>Shows the kills from before this client joined.</summary>
    protected override void OnLateState() => Grow(AmountOfKillsWithBoost, EffectType.InflatableMusclesInitialize);

    private void Reset()
    {
        // With a count of 0 there is nothing to undo, so a revival after a death that has already
        // reset the boost does nothing here.
        if (!IsServer || AmountOfKillsWithBoost == 0)
            return;

        Count(0);
        if (GetComponent<StatusSystem>() is { } statuses)
            statuses.Remove(Boost);
    }

    private void Count(byte kills)
    {
        AmountOfKillsWithBoost = kills;
        // Where a client runs, growing is left to OnAmountOfKillsWithBoostChanging, so that the
        // effect does not start twice.
        if (!IsClient)
            Grow(kills, EffectType.InflatableMuscles);
    }

    private void OnAmountOfKillsWithBoostChanging(byte kills) => Grow(kills, EffectType.InflatableMuscles);

    private void Grow(int kills, EffectType effect)
    {
        var config = GameCore.Config.Find<ItemConfig>()!;
        // The curve turns the share of kills into a share of growth. With 2 of 4 kills it is read
        // at 0.5; if it gives 0.5 and the final size is 1.4, the size is 1.2. The lower bound of 1
        // prevents a division by zero.
        var share = config.InflatableMusclesTransformFinalSizeCurve.Evaluate(kills / (float)Math.Max(1, MaxKillsBoost));
        var size = float.Lerp(1, config.InflatableMusclesTransformFinalSize, Math.Clamp(share, 0, 1));
        // The collider keeps its radius while the wearer is on the ground, though the effect below
        // still gets the new size.
        if (_body.Exists() && !_health.IsOnGround)
            _body.Radius = _bodyRadius * size;

        // For this effect, the duration carries the size.
        if (IsClient)
            SceneObject.StartEffect(effect, size);
    }
}
