/*
 * Displays a focus throw from its start to its impact. AwakeCallback hooks Initialize to the start
 * of the FocusThrowController, whose synced properties OnInitialized then needs. OnInitialized
 * settles which weapon is shown and starts the flight and the circle; OnExplode later reuses that
 * weapon for the sound of the hit.
 */
using Game.Match.Arena;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows a thrown spear, or the arrow of a bow, and the circle in which it lands.</summary>
[Shows<FocusThrowController>(FadingSeconds = 1)]
[Reusable]
public sealed partial class FocusThrowRendererController : ThrownRendererController
{
    private FocusThrowController _spear = null!;
    private SkillCategory _weapon;

    protected override bool IsUnique => _spear.Properties.Rarity == SkillRarity.Unique;

    public override void OnExplode()
    {
        base.OnExplode();
        AttackSound.Play(_spear.Properties.PlayerNetId, _weapon, SoundType.SkillProjectileHit, SceneObject);
        // The same radius that the controller uses for its damage, not the wider circle of the
        // aim.
        ArenaInteractableController.TriggerAround(Transform.Position, _spear.Properties.MinRadius);
    }

    protected override void AwakeCallback()
    {
        _spear = GetComponent<FocusThrowController>()!;
        _spear.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var spear = _spear.Properties;
        _weapon = WeaponOf(spear.PlayerNetId);
        // The flight ends at the real landing place, while the circle is drawn around the aimed
        // centre. The last tick is the one at which the controller lets the spear hit.
        Show(
            _weapon == SkillCategory.Bow ? "FocusArrowRenderer" : "FocusThrowRenderer",
            spear.PlayerNetId,
            spear.Origin.ToVector2(),
            Transform.Position.ToVector2(),
            spear.Center.ToVector2(),
            spear.Radius,
            spear.SpawnTick,
            spear.SpawnTick + spear.DamageDelayTicks,
            spear.Damage);
        if (_weapon != SkillCategory.Bow)
            Renderer!.Dress(spear.PlayerNetId, _weapon, spear.Rarity, size: 1);
    }

    /// <summary>
    /// The properties carry no weapon category, so it is derived from the owner's inventory.
    /// Without an inventory, or with a bow of another behaviour, it is a spear.
    /// </summary>
    private static SkillCategory WeaponOf(uint playerNetId)
    {
        var inventory = GameNetworkHelper.GetObjectFromNetIdValue<GameInventoryController>(playerNetId);
        return inventory.Exists() && inventory.GetWeaponBehaviourByCategory(SkillCategory.Bow) is FocusThrowSkillBehaviour ? SkillCategory.Bow : SkillCategory.Spear;
    }
}
