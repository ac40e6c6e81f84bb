using System.Numerics;
using Engine.Rendering;
using Game.Match.Inventory;

namespace Game.Match.Animals;

/// <summary>The weapons in an animal's hands, one for each slot.</summary>
/// <remarks>
/// Parts of weapons are hidden and shown by words in their names, such as "Arrow" or "Bomb". Every call
/// that hides a part needs a call that shows it again, because several components may hide the same part.
/// </remarks>
public sealed class HeldWeapons
{
    private const float SecondsToGrow = 0.15f;
    private const float RecoilWay = 0.16f;
    private const float RecoilSeconds = 0.2f;
    private const float TallestGrip = 0.5f;

    /// <summary>Rotation of a weapon on display: up and away from the body.</summary>
    private static readonly Vector3 Shouldered = new(-50, 70, 0);

    /// <summary>Rotation of tall weapons on display, such as bows, which would otherwise reach into the ground.</summary>
    private static readonly Vector3 Slung = new(-75, 70, 0);

    /// <summary>Word for all parts; every name contains it.</summary>
    private const string All = "";

    private readonly CharacterRenderer _character;
    private readonly HeldNames _hidden;
    private readonly Dictionary<int, SceneObject> _weapons = [];
    private bool _areHandsEmpty;
    private Routine _fillsHands;

    internal HeldWeapons(CharacterRenderer character, HeldNames hidden, SceneObject hand)
    {
        (_character, _hidden) = (character, hidden);
        WeaponObj = new SceneObject("Weapons", hand);
        Front = new SceneObject("Front", WeaponObj).Transform;
    }

    /// <summary>Parent object of all weapons.</summary>
    public SceneObject WeaponObj { get; }

    /// <summary>Position at which shots leave the weapon.</summary>
    public Transform Front { get; }

    /// <summary>Number of the current weapon from 1 to 4; 0 for none.</summary>
    public int CurrentIndex { get; private set; }

    private CharacterLook Look => _character.Look;

    /// <summary>Puts the weapon of a slot into the hand.</summary>
    /// <returns>True if the animal now holds another weapon.</returns>
    public bool Change(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
        foreach (var held in _weapons.Values)
        {
            if (forceCreate || !weapon.Exists() || held.Name != weapon.Name)
                held.SetActive(false);
        }

        var index = IndexOf(slotType);
        if (index == CurrentIndex && !forceCreate)
            return false;

        CurrentIndex = index;
        if (!weapon.Exists() || index == 0)
            return true;

        if (forceCreate || !_weapons.TryGetValue(index, out var shown))
            _weapons[index] = shown = Take(index, weapon, weaponTexture);

        shown.SetActive(true);
        Front.LocalPosition = new Vector3(0, 0, LengthOf(shown));
        Look.ForceUpdateOpacity();
        return true;
    }

    /// <summary>Turns the weapons for display. In their normal position they would point at the camera.</summary>
    public void Shoulder()
    {
        var isTall = _weapons.Values.SelectMany(static weapon => weapon.GetComponentsInChildren<MeshRenderer>()).Any(static part => part.LocalBounds.Min.Y < -TallestGrip);
        WeaponObj.Transform.LocalEulerAngles = isTall ? Slung : Shouldered;
    }

    /// <summary>Hides all weapon parts whose name contains the word, until <see cref="ShowWeapon"/> has been called as often.</summary>
    public void ForceHideWeapon(string weaponName)
    {
        _hidden.Hold(weaponName);
        foreach (var renderer in Look.Weapons)
        {
            if (IsPartOf(renderer, weaponName))
                renderer.Enabled = false;
        }
    }

    public void ShowWeapon(string weaponName)
    {
        if (_hidden.Release(weaponName))
            ShowWeapons();
    }

    public void ForceHideAllWeapons() => ForceHideWeapon(All);

    public void ShowAllWeapons() => ShowWeapon(All);

    /// <summary>Hides all weapons for a special, or shows them again. Repeated calls have no further effect.</summary>
    public void EmptyHands(bool areEmpty)
    {
        _fillsHands.Stop();
        if (_areHandsEmpty == areEmpty)
            return;

        _areHandsEmpty = areEmpty;
        if (areEmpty)
            ForceHideAllWeapons();
        else
            ShowAllWeapons();
    }

    /// <summary>Shows all weapons after a number of seconds, unless the hands are emptied again before.</summary>
    public void FillHands(float delay)
    {
        _fillsHands.Stop();
        _fillsHands = _character.StartRoutine(Fill());

        IEnumerable<Wait> Fill()
        {
            yield return Wait.Seconds(delay);
            _fillsHands = default;
            EmptyHands(false);
        }
    }

    /// <summary>Hides the weapons until the next update of the animal's look.</summary>
    public void HideWeapons()
    {
        foreach (var renderer in Look.Weapons)
            renderer.Enabled = false;
    }

    public void ShowWeapons()
    {
        foreach (var renderer in Look.Weapons)
            renderer.Enabled = true;

        // Parts that are hidden for other reasons are hidden again in the next frame.
        Look.ForceUpdateOpacity();
    }

    public void RemoveForceHideWeapon()
    {
        _hidden.Clear();
        _areHandsEmpty = false;
    }

    public void DestroyWeapons()
    {
        CurrentIndex = 0;
        foreach (var weapon in _weapons.Values)
            weapon.DestroyNow();

        _weapons.Clear();
        Look.Weapons.Clear();
    }

    public IEnumerable<Wait> WaitAndShowAllWeapons(float seconds)
    {
        yield return Wait.Seconds(seconds);
        ShowAllWeapons();
    }

    /// <summary>Shows a new weapon only after a moment, growing in the hand. In menus it is there at once.</summary>
    public void TakeLate(float seconds)
    {
        if (!_character.IsLobby)
            Leave(All, seconds, grows: true);
    }

    /// <summary>Lets all weapons grow in the hands after a delay in seconds.</summary>
    public void ShowWeaponObjectAnimated(float delay)
    {
        _character.StartRoutine(Show());

        IEnumerable<Wait> Show()
        {
            yield return Wait.Seconds(delay);
            if (_character.IsDead)
                yield break;

            WeaponObj.SetActive(true);
            WeaponObj.Transform.LocalScale = Vector3.Zero;
            WeaponObj.Transform.TweenScale(1, SecondsToGrow);
        }
    }

    /// <summary>Hides a part of the weapon that was thrown, and shows it again after a number of seconds.</summary>
    internal void Leave(string weaponName, float seconds, bool grows)
    {
        ForceHideWeapon(weaponName);
        _character.StartRoutine(Return());

        IEnumerable<Wait> Return()
        {
            yield return Wait.Seconds(seconds);
            if (_character.IsDead || !_hidden.Release(weaponName))
                yield break;

            ShowWeapons();
            if (grows)
                Grow(weaponName);
        }
    }

    internal bool IsHidden(string weaponName) => _hidden.Holds(weaponName);

    internal bool Holds(string weaponName)
    {
        foreach (var renderer in Look.Weapons)
        {
            if (renderer.SceneObject.ActiveInHierarchy && IsPartOf(renderer, weaponName))
                return true;
        }

        return false;
    }

    internal void Recoil()
    {
        if (!_weapons.TryGetValue(CurrentIndex, out var weapon))
            return;

        Tween.Kill(weapon, complete: true);
        weapon.Transform.PunchPosition(new Vector3(0, 0, -RecoilWay), RecoilSeconds, vibrations: 1, elasticity: 0);
    }

    private void Grow(string weaponName)
    {
        foreach (var renderer in Look.Weapons)
        {
            if (!IsPartOf(renderer, weaponName))
                continue;

            Tween.Kill(renderer.Transform, complete: true);
            var size = renderer.Transform.LocalScale;
            renderer.Transform.LocalScale = Vector3.Zero;
            renderer.Transform.TweenScale(size, SecondsToGrow);
        }
    }

    private SceneObject Take(int index, SceneObject template, Texture? metal)
    {
        if (_weapons.TryGetValue(index, out var old))
        {
            Look.RemoveWeapon(old);
            old.DestroyNow();
        }

        var made = WeaponCharacterAligner.AlignWeapon(WeaponObj, template);
        Look.AddWeapon(made, metal);
        return made;
    }

    private static bool IsPartOf(Renderer renderer, string weaponName) => renderer.Name.Contains(weaponName, StringComparison.Ordinal);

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
