/*
 * Keeps the weapon in an animal's hand in step with its player's inventory and plays the sounds,
 * effects and camera movements of attacks. UpdateWeapon passes a change to Hold, which records
 * slot, skill and look even before there is a character. Update creates the HeldWeapon once the
 * character exists and calls Hold again to show what was recorded. Hold also sets whether the
 * character throws, which decides in OnPlayerShot whether the weapon leaves the hand or kicks and
 * flashes.
 */
using System.Numerics;
using Engine.Particles;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Gives an animal the weapon that its player took, aimed or fired last, and lets all see, hear and feel each shot.</summary>
[Shows<PlayerRendererController>]
public sealed partial class HeldWeaponController : GameBehaviour, IAimWeapon, IShootable, IMelee
{
    [Dependency] private partial AudioSystem Audio { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Shakes the picture of who fires so hard a shot.</summary>
    private const int HeavyDamage = 300;

    /// <summary>How wide the trails are drawn.</summary>
    private const float TrailRadius = 2;
    private const float UniqueTrailRadius = 4.4f;

    private PlayerRendererController _player = null!;
    private GameInventoryController _inventory = null!;
    private HeldWeapon? _weapon;
    private PooledParticleSystem? _swing;
    private InventorySlotType _slot;
    private SkillProfile? _skill;
    /// <summary>
    /// Null while no skill is held; then shots neither kick nor throw the weapon.
    /// </summary>
    private SkillObject? _look;
    private bool _isLocked;

    public void UpdateWeapon(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
        // An emptied slot matters if it is the one in hand; clearing another slot leaves the held
        // weapon alone, even with forceCreate. The lock, in contrast, gives way to forceCreate.
        if (!slotType.IsWeapon() || (_isLocked && !forceCreate) || (skillProfile == null && slotType != _slot))
            return;

        // Showing a weapon destroys and rebuilds its model and resets its kick, so an unchanged
        // weapon is left as it is unless forced.
        if (forceCreate || slotType != _slot || skillProfile != _skill)
            Hold(slotType, skillProfile);
    }

    public void LockWeaponChange() => _isLocked = true;

    public void UnlockWeaponChange() => _isLocked = false;

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId)
    {
        if (!category.IsWeaponSkill() || !_player.Character.Exists())
            return;

        // Played before the check for a model, so a shot is heard even if there is no weapon to
        // move.
        Play(SoundType.SkillUse, SoundType.SkillUseUnique);
        if (!_weapon.Exists() || !_look.Exists())
            return;

        if (_player.Character.Throws)
            _weapon.Throw();
        else
            _weapon.Fire(_look.GetMuzzleFromDamage(damage));

        var camera = GameplayCameraController.Main;
        // Reserved for the shooter's own screen: 300 damage shakes it, 299 does not.
        if (damage >= HeavyDamage && _inventory.IsLocalPlayer && camera.Exists())
            camera.Shake(0.12f, 0.12f, 0);
    }

    public void OnStartMeleeAttack()
    {
        Swing("MeleeDashEffect", 1);
        var camera = GameplayCameraController.Main;
        if (_inventory.IsLocalPlayer && camera.Exists())
            camera.OnMeleeSpear();
    }

    public void OnRoundMeleeAttack(bool isUnique, bool hasKnockback, float radius, float baseRadius)
    {
        // The scale is the attack's radius over the radius at which the effect is drawn: a normal
        // trail for radius 4 gets 4 / 2 = 2, a unique one for 4.4 gets 1.
        Swing(isUnique ? "UniqueSpearTrailEffect" : "SpearTrailEffect", radius / (isUnique ? UniqueTrailRadius : TrailRadius));
        if (_player.Character.Exists())
            _player.Character.Spin();

        var camera = GameplayCameraController.Main;
        if (_inventory.IsLocalPlayer && camera.Exists())
            camera.OnRoundSpear();
    }

    protected override void AwakeCallback()
    {
        Audio.LoadBankAsync("WeaponSounds").Forget();
        _player = GetComponent<PlayerRendererController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
    }

    protected override void Update()
    {
        // The animal comes with its player's profile, which may be later than the weapon.
        if (_weapon.Exists() || !_player.Character.Exists())
            return;

        _weapon = new SceneObject(nameof(HeldWeapon), _player.Character.Hand.SceneObject).AddComponent<HeldWeapon>();
        // A skill that UpdateWeapon has already recorded wins over the weapon last used.
        if (_skill == null)
            (_slot, _skill) = _inventory.GetLastWeaponUsed();

        // Has to follow the creation of the HeldWeapon, without which Hold returns before it shows
        // anything.
        Hold(_slot, _skill);
    }

    private void Hold(InventorySlotType slot, SkillProfile? skill)
    {
        (_slot, _skill) = (slot, skill);
        _look = skill == null ? null : _inventory.GetWeaponLook(skill);
        if (!_weapon.Exists() || !_player.Character.Exists())
            return;

        // Without a look the template is null, which empties the hand. A look exists only for a
        // skill that is not null, so its rarity can be read here.
        _weapon.Show(_look.Exists() ? _look.GetTemplate(skill!.Rarity == SkillRarity.Unique) : null, _look.Exists() ? _look.GetTextureFromRarity(skill!.Rarity) : null);
        _player.Character.Throws = skill != null && IsThrown(skill.Category, _inventory.GetWeaponStyle(skill.Category));
        _player.Character.OnHeld();
    }

    private void Swing(string effect, float size)
    {
        if (!_player.Character.Exists())
            return;

        if (!_swing.Exists())
            _swing = new SceneObject("Swing", _player.Character.Body.SceneObject).AddComponent<PooledParticleSystem>();

        // The previous instance goes first, since the next swing may use another effect. The
        // object itself stays on the body and is reused.
        _swing.DestroyInstance();
        _swing.Template = Assets.Load<ParticleSystem>(effect);
        // Widens the trail along the ground and leaves its height unchanged.
        _swing.Transform.LocalScale = new Vector3(size, 1, size);
        _swing.Play();
    }

    private void Play(SoundType type, SoundType unique)
    {
        if (_skill == null)
            return;

        // A unique weapon without a valid sound of its own falls back to the common one of its
        // category.
        var sound = _skill.Rarity == SkillRarity.Unique ? _inventory.GetSoundEvent(_skill.Category, unique) : default;
        (sound.IsValid ? sound : _inventory.GetSoundEvent(_skill.Category, type)).Play(SceneObject);
    }

    /// <summary>
    /// For a spear the style decides: thrown in the styles listed here, kept in the hand in others.
    /// A weapon of category Bow is not thrown, whatever its style.
    /// </summary>
    private static bool IsThrown(SkillCategory category, SkillCategory style) => category switch
    {
        SkillCategory.Bomb or SkillCategory.Boomerang => true,
        SkillCategory.Spear => style is SkillCategory.Bow or SkillCategory.Spear or SkillCategory.FocusThrow,
        _ => false,
    };
}
