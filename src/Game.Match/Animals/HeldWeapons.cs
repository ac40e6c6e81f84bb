using System.Numerics;
using Engine.Rendering;
using Game.Match.Inventory;

namespace Game.Match.Animals;

/// <summary>What an animal holds, one weapon for each slot.</summary>
/// <remarks>
/// A weapon's parts are hidden and shown by words in their names, "Arrow" or "Bomb"; whoever hides one must show it again,
/// for others may hide it at the same time.
/// </remarks>
public sealed class HeldWeapons
{
    private const float SecondsToGrow = 0.15f;
    private const float RecoilWay = 0.16f;
    private const float RecoilSeconds = 0.2f;
    private const float TallestGrip = 0.5f;

    /// <summary>Up and away from the body.</summary>
    private static readonly Vector3 Shouldered = new(-50, 70, 0);

    /// <summary>A bow is taller than the hand that holds it is high, and would stick in the ground.</summary>
    private static readonly Vector3 Slung = new(-75, 70, 0);

    /// <summary>Is in every name.</summary>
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

    /// <summary>All that the animal holds.</summary>
    public SceneObject WeaponObj { get; }

    /// <summary>Where shots leave the weapon.</summary>
    public Transform Front { get; }

    /// <summary>0 for none, else 1 to 4.</summary>
    public int CurrentIndex { get; private set; }

    private CharacterLook Look => _character.Look;

    /// <summary>Puts the weapon of a slot into the hand.</summary>
    /// <returns>Whether the animal holds another one now.</returns>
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

    /// <summary>Holds weapons for show. Whoever looks at the animal would see only the tip of what it points at him.</summary>
    public void Shoulder()
    {
        var isTall = _weapons.Values.SelectMany(static weapon => weapon.GetComponentsInChildren<MeshRenderer>()).Any(static part => part.LocalBounds.Min.Y < -TallestGrip);
        WeaponObj.Transform.LocalEulerAngles = isTall ? Slung : Shouldered;
    }

    /// <summary>Hides every part of a weapon whose name has the word in it, until <see cref="ShowWeapon"/> was called as often.</summary>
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

    /// <summary>Hides all weapons for a special, or shows them again, once however often it is told.</summary>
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

    /// <summary>Shows all weapons again after some seconds, unless the hands are emptied once more before.</summary>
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

    /// <summary>Empties the hands for now, whatever else is hidden.</summary>
    public void HideWeapons()
    {
        foreach (var renderer in Look.Weapons)
            renderer.Enabled = false;
    }

    public void ShowWeapons()
    {
        foreach (var renderer in Look.Weapons)
            renderer.Enabled = true;

        // What is still hidden for other reasons is so again with the next frame.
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

    /// <summary>Leaves the hand empty for a moment, before what it took grows there. Whoever stands in a menu has taken it before anybody looked.</summary>
    public void TakeLate(float seconds)
    {
        if (!_character.IsLobby)
            Leave(All, seconds, grows: true);
    }

    /// <summary>Lets all that the animal holds grow in its hand.</summary>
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

    /// <summary>A part of the weapon flies off, and another one takes its place after some seconds.</summary>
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
