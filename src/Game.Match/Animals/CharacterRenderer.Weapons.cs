using System.Numerics;
using Engine.Rendering;
using Game.Match.Inventory;

namespace Game.Match.Animals;

/// <remarks>
/// What the animal holds. A weapon's parts are hidden and shown by words in their names, "Arrow" or "Bomb"; whoever hides one
/// must show it again, for others may hide it at the same time.
/// </remarks>
public partial class CharacterRenderer
{
    private const float SecondsToGrow = 0.15f;
    private const float RecoilWay = 0.16f;
    private const float RecoilSeconds = 0.2f;

    /// <summary>After how many seconds a part that left the hand is there again.</summary>
    [Field] private Dictionary<string, float> _returns = new() { [Arrow] = 0.5f };

    /// <summary>The same for parts that grow there.</summary>
    [Field] private Dictionary<string, float> _grows = new() { [Bomb] = 0.55f, [Spear] = 0.55f };

    /// <summary>A part that is gone cannot leave once more.</summary>
    [Field] private bool _leavesOnce;

    private readonly HeldNames _hidden = new();
    private readonly Dictionary<int, SceneObject> _weapons = [];
    private Transform _hand = null!;
    private Transform _front = null!;

    /// <summary>All that the animal holds.</summary>
    protected SceneObject WeaponObj { get; private set; } = null!;

    /// <summary>0 for none, else 1 to 4.</summary>
    protected int CurrentWeaponIndex { get; private set; }

    /// <summary>What the animal holds leaves its hand when it shoots.</summary>
    public bool Throws { get; set; }

    /// <summary>Where shots leave the weapon.</summary>
    public virtual Transform FrontWeapon => _front;

    /// <summary>Puts the weapon of a slot into the animal's hand.</summary>
    /// <param name="weapon">Its template; none for empty hands.</param>
    /// <param name="forceCreate">The slot may have got another weapon of the same name.</param>
    public virtual void ChangeWeapon(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
        foreach (var held in _weapons.Values)
        {
            if (forceCreate || !weapon.Exists() || held.Name != weapon.Name)
                held.SetActive(false);
        }

        var index = IndexOf(slotType);
        if (index == CurrentWeaponIndex && !forceCreate)
            return;

        CurrentWeaponIndex = index;
        PlayState(EmptyStateParam, ShootingLayerIndex, time: 1);
        SetInteger(WeaponParam, index);
        if (!weapon.Exists() || index == 0)
            return;

        if (forceCreate || !_weapons.TryGetValue(index, out var shown))
            _weapons[index] = shown = Take(index, weapon, weaponTexture);

        shown.SetActive(true);
        _front.LocalPosition = new Vector3(0, 0, LengthOf(shown));
        ForceUpdateOpacity();
    }

    public virtual void AddWeaponToRenderers(SceneObject weapon) => _look.AddWeapon(weapon, metal: null);

    public void RemoveWeaponFromRenderers(SceneObject weapon) => _look.RemoveWeapon(weapon);

    /// <summary>Hides every part of a weapon whose name has the word in it, until <see cref="ShowWeapon"/> was called as often.</summary>
    public void ForceHideWeapon(string weaponName)
    {
        _hidden.Hold(weaponName);
        foreach (var renderer in _look.Weapons)
        {
            if (renderer.Name.Contains(weaponName, StringComparison.Ordinal))
                renderer.Enabled = false;
        }
    }

    public void ShowWeapon(string weaponName)
    {
        if (_hidden.Release(weaponName))
            ShowWeapons();
    }

    public void ForceHideAllWeapons()
    {
        foreach (var weapon in (ReadOnlySpan<string>)[Bomb, Spear, Arrow, Bow, Shotgun])
            ForceHideWeapon(weapon);
    }

    public void ShowAllWeapons()
    {
        foreach (var weapon in (ReadOnlySpan<string>)[Arrow, Bow, Shotgun, Bomb, Spear])
            ShowWeapon(weapon);
    }

    /// <summary>Empties the hands for now, whatever else is hidden.</summary>
    public void HideWeapons()
    {
        foreach (var renderer in _look.Weapons)
            renderer.Enabled = false;
    }

    public void ShowWeapons()
    {
        foreach (var renderer in _look.Weapons)
            renderer.Enabled = true;

        // What is still hidden for other reasons is so again with the next frame.
        ForceUpdateOpacity();
    }

    public void RemoveForceHideWeapon() => _hidden.Clear();

    public void DestroyWeapons()
    {
        CurrentWeaponIndex = 0;
        foreach (var weapon in _weapons.Values)
            weapon.DestroyNow();

        _weapons.Clear();
        _look.Weapons.Clear();
    }

    protected virtual IEnumerable<Wait> WaitAndShowWeapon(string weaponName, float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (!IsDead)
            ShowWeapon(weaponName);
    }

    protected IEnumerable<Wait> WaitAndShowAllWeapons(float seconds)
    {
        yield return Wait.Seconds(seconds);
        ShowAllWeapons();
    }

    protected IEnumerable<Wait> WaitAndForceShowAllWeapons(float seconds)
    {
        yield return Wait.Seconds(seconds);
        RemoveForceHideWeapon();
        ShowAllWeapons();
    }

    /// <summary>Lets a hidden weapon grow in the hand.</summary>
    protected IEnumerable<Wait> ShowWeaponAnimated(string weaponName, float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (IsDead || !_hidden.Release(weaponName))
            yield break;

        ShowWeapons();
        foreach (var renderer in _look.Weapons)
        {
            if (!renderer.Name.Contains(weaponName, StringComparison.Ordinal))
                continue;

            Tween.Kill(renderer.Transform, complete: true);
            var size = renderer.Transform.LocalScale;
            renderer.Transform.LocalScale = Vector3.Zero;
            renderer.Transform.TweenScale(size, SecondsToGrow);
        }
    }

    /// <summary>Lets all that the animal holds grow in its hand.</summary>
    protected void ShowWeaponObjectAnimated(float delay)
    {
        StartRoutine(Show());

        IEnumerable<Wait> Show()
        {
            yield return Wait.Seconds(delay);
            if (IsDead)
                yield break;

            WeaponObj.SetActive(true);
            WeaponObj.Transform.LocalScale = Vector3.Zero;
            WeaponObj.Transform.TweenScale(1, SecondsToGrow);
        }
    }

    /// <summary>A part of the weapon flies off, as the clip says; another one takes its place.</summary>
    private void OnWeaponLeft(string weaponName)
    {
        if (!Holds(weaponName) || (_leavesOnce && _hidden.Holds(weaponName)))
            return;

        if (_grows.TryGetValue(weaponName, out var seconds))
        {
            ForceHideWeapon(weaponName);
            StartRoutine(ShowWeaponAnimated(weaponName, seconds));
        }
        else if (_returns.TryGetValue(weaponName, out seconds))
        {
            ForceHideWeapon(weaponName);
            StartRoutine(WaitAndShowWeapon(weaponName, seconds));
        }
    }

    private bool Holds(string weaponName)
    {
        foreach (var renderer in _look.Weapons)
        {
            if (renderer.SceneObject.ActiveInHierarchy && renderer.Name.Contains(weaponName, StringComparison.Ordinal))
                return true;
        }

        return false;
    }

    private SceneObject Take(int index, SceneObject template, Texture? metal)
    {
        if (_weapons.TryGetValue(index, out var old))
        {
            _look.RemoveWeapon(old);
            old.DestroyNow();
        }

        var made = WeaponCharacterAligner.AlignWeapon(WeaponObj, template);
        _look.AddWeapon(made, metal);
        return made;
    }

    private void Recoil()
    {
        if (!_weapons.TryGetValue(CurrentWeaponIndex, out var weapon))
            return;

        Tween.Kill(weapon, complete: true);
        weapon.Transform.PunchPosition(new Vector3(0, 0, -RecoilWay), RecoilSeconds, vibrations: 1, elasticity: 0);
    }

    private static int IndexOf(InventorySlotType slot) => slot switch
    {
        InventorySlotType.FirstWeapon => 1,
        InventorySlotType.SecondWeapon => 2,
        InventorySlotType.ThirdWeapon => 3,
        InventorySlotType.FourthWeapon => 4,
        _ => 0,
    };

    private static float LengthOf(SceneObject weapon)
    {
        var length = 0f;
        foreach (var renderer in weapon.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            length = MathF.Max(length, renderer.Transform.LocalPosition.Z + renderer.LocalBounds.Max.Z);

        return length;
    }
}
