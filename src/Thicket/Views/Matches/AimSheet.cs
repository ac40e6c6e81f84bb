using System.Numerics;
using Engine;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Thicket.Views;

/// <summary>"Aim": the player's view while aiming and firing a weapon of each style, in the open and at a wall.</summary>
/// <remarks>
/// A picture has a row for each style. The player continues to aim after the shot. The hint, which fills until the weapon is ready, then
/// shows whether the shot went where the hint pointed.
/// </remarks>
[View]
internal sealed partial class AimSheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial LayerNames LayerNames { get; }

    private const string ViewName = "Aim";
    private const int TileWidth = 450;
    private const int TileHeight = 190;

    /// <summary>Left edge of a tile from the middle of the picture, and lower edge from its lower edge, in pixels.</summary>
    private const int TileLeft = -50;
    private const int TileBottom = 330;

    private const float Range = 5;
    private const float WallDistance = 4;
    private const int AimFrames = 24;

    private static readonly Vector3 Place = new(8.6f, 0, -1);
    private static readonly Vector2 Stick = Vector2.UnitX * 0.95f;

    private static readonly string[] Weapons =
        ["LionBow", "FrogBow", "WolfBow", "FoxBow", "LionGun", "KoalaGun", "FrogBomb", "PandaBomb", "LionSpear", "HippoSpear", "CrocodileSpear", "PenguinBoomerang"];

    /// <summary>The frames of the pictures, counted from the shot.</summary>
    private static readonly int[] Moments = [-1, 9, 24, 84];

    private StagedMatch _match = null!;
    private SceneObject? _wall;
    private InventorySlotType _slot;
    private int _turn;
    private int _frame;

    private static int Turns => Weapons.Length * 2;

    private bool HasWall => _turn % 2 == 1;

    public static bool Show(string name)
    {
        if (!name.Equals(ViewName, StringComparison.OrdinalIgnoreCase))
            return false;

        new SceneObject(ViewName).AddComponent<AimSheet>()._match = StagedMatch.Play(nameof(CharacterEnum.Fox));
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        var sheet = new ContactSheet(Moments.Length * 2, Weapons.Length, TileWidth, TileHeight);
        ((SkippingClock)Runtime.Current.Options.RealClock).Stop();
        while (_turn < Turns)
        {
            var (turn, moment) = (_turn, Array.IndexOf(Moments, _frame - AimFrames));
            ContactSheet.Pass(device, isDrawn: moment >= 0);
            if (moment >= 0)
                sheet.Add(device, TileLeft, TileBottom, moment + turn % 2 * Moments.Length, turn / 2);
        }

        sheet.Save(file);
    }

    protected override void Update()
    {
        if (_turn >= Turns || !_match.IsReady)
            return;

        if (_frame == 0)
            Prepare();

        var inputs = _match.Holders.InputHolder;
        if (_frame == AimFrames)
            inputs.FireWeapon(Stick, _slot, isCancelled: false);
        else
            inputs.AimWeapon(Stick, _slot, isCancelling: false);

        if (++_frame <= AimFrames + Moments[^1] + 1)
            return;

        inputs.AddStopAimingInput(_slot, cancelled: true);
        _frame = 0;
        _turn++;
    }

    /// <summary>Gives the animal the next weapon, with the same range as all others.</summary>
    private void Prepare()
    {
        var own = _match.Own;
        StagedMatch.Face(own, Place, distance: -9);
        if (!_wall.Exists())
            _wall = Build();

        _wall.SetActive(HasWall);
        var behaviour = Assets.Load<BaseSkillBehaviour>(Weapons[_turn / 2])!;
        var inventory = own.GetComponent<GameInventoryController>()!;
        inventory.RemoveAllSkills();
        inventory.FirstWeaponBehaviour = inventory.SecondWeaponBehaviour = inventory.ThirdWeaponBehaviour = behaviour;
        inventory.AddFourthWeapon(behaviour);
        inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(behaviour.Category).GetSkillProfile(SkillRarity.Uncommon)!, out _);
        _slot = inventory.GetSlotsWithCategory(behaviour.Category)[0];
        var data = inventory.GetSkillInSlot(_slot)!.SkillData;
        if (data.Get<float>(NetworkDataType.Range) > Range)
            data.Set(Range, NetworkDataType.Range);
    }

    private static SceneObject Build()
    {
        var wall = new SceneObject("Wall");
        for (var i = -1; i <= 1; i++)
        {
            var crate = Assets.Load<SceneObject>("Prop.Crate")!.Instantiate();
            crate.Layer = LayerNames.Find("Obstacle");
            crate.Transform.SetParent(wall.Transform);
            crate.Transform.Position = Place + new Vector3(WallDistance, 0, i * 1.1f);
        }

        return wall;
    }
}
