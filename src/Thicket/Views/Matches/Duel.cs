using System.Numerics;
using Engine;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Thicket.Views;

/// <summary>Lets an animal aim and fire each of its weapons at another one, in a match of their own.</summary>
/// <remarks>
/// "Duel.Frog" takes the frog, "Duel.Fox3" the fox in its fourth skin, "Duel.Frog.Unique" gives it the rarest weapons, "Duel.Frog.Items" the items for pockets.
/// "Duel.Frog.Special" uses its special at an increasing distance, and lets it run on in the end.
/// "Duel.Rabbit.Run" lets it run out of the river, out of a wood and against a rock.
/// "Duel.Fox.Uncommon.cluster_bomb,bomb_fuel" and "Duel.Fox.Special.instinct" add items and instincts, and show later moments.
/// A picture has a row for each weapon and a column for each moment.
/// </remarks>
[View]
internal sealed class Duel : Behaviour, IView, IPictured
{
    private const string ViewName = "Duel";
    private const float Distance = 5;
    private const int TileWidth = 540;
    private const int TileHeight = 260;

    /// <summary>Frames before a weapon is fired. Long enough to count as waiting in the water.</summary>
    private const int RestFrames = 135;

    /// <summary>A path without obstacles, at which a boomerang would break.</summary>
    private static readonly Vector3 Place = new(8.6f, 0, -1);

    /// <summary>The frames of the pictures, counted from the shot. The first one shows the aim.</summary>
    private static readonly int[] Moments = [-1, 2, 6, 10, 15, 24, 40, 78];

    /// <summary>Later frames, for the effects of items and instincts.</summary>
    private static readonly int[] LateMoments = [2, 15, 30, 50, 75, 100, 130, 170];

    /// <summary>The starts of the runs, and the side and distance of the opponent.</summary>
    private static readonly (Vector3 From, float Distance)[] Runs = [(new(19, 0, 10), 4), (new(5, 0, 11), 3), (new(-6.4f, 0, 10), -1.2f)];

    private static readonly float[] SpecialDistances = [2.2f, 4, 6];

    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private static readonly SkillSubCategory[] Items = [SkillSubCategory.Trap, SkillSubCategory.DestructibleBox, SkillSubCategory.Barrel];

    private StagedMatch _match = null!;
    private string _animal = "";
    private int _skin;
    private string _luggage = "";
    private SkillRarity _rarity;
    private bool _showsItems;
    private bool _showsSpecial;
    private bool _isRunning;
    private int _weapon;
    private int _frame;

    /// <summary>Whether the last weapon has been shown.</summary>
    private bool IsOver => _weapon >= Weapons.Length;

    private int AimFrames => _isRunning ? RestFrames : 24;

    private int[] Shown => _luggage.Length > 0 ? LateMoments : Moments;

    public static bool Show(string name)
    {
        if (name.Split('.') is not [var view, .. var details] || !view.Equals(ViewName, StringComparison.OrdinalIgnoreCase))
            return false;

        var duel = new SceneObject(ViewName).AddComponent<Duel>();
        var animal = details is [var named, ..] ? named : nameof(CharacterEnum.Frog);
        duel._animal = animal.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9');
        duel._skin = int.TryParse(animal[duel._animal.Length..], out var skin) ? skin : 0;
        duel._showsItems = details is [_, nameof(Items), ..];
        duel._showsSpecial = details is [_, nameof(InventorySlotType.Special), ..];
        duel._isRunning = details is [_, "Run", ..];
        duel._luggage = details is [_, _, var luggage] ? luggage : "";
        duel._rarity = details is [_, var rarity, ..] && Enum.TryParse<SkillRarity>(rarity, ignoreCase: true, out var known) ? known : SkillRarity.Uncommon;
        duel._match = StagedMatch.Play(duel._animal, duel._luggage);
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        const int left = (1280 - TileWidth) / 2 + 170;
        const int bottom = 330;
        var strip = new FilmStrip(device, Shown.Length, Weapons.Length, TileWidth, TileHeight);
        while (!IsOver)
            strip.Frame(Array.IndexOf(Shown, _frame - AimFrames), _weapon, left, bottom);

        strip.Save(file);
    }

    protected override void Update()
    {
        if (IsOver || !_match.IsReady)
            return;

        var own = _match.Own;
        if (_frame == 0)
            Prepare(own);

        if (_frame == 0 && _weapon == 0)
            Dress(own);

        var inputs = _match.Holders.InputHolder;
        var inventory = own.GetComponent<GameInventoryController>()!;
        var slot = _showsSpecial ? InventorySlotType.Special : Weapons[_weapon];
        var ahead = Vector2.UnitX * 0.55f;
        if (_isRunning)
        {
            if (_frame > AimFrames)
                inputs.MoveInput(Vector2.UnitX);
        }
        else if (_showsItems)
        {
            const InventorySlotType pocket = InventorySlotType.FirstConsumable;
            if (_frame < AimFrames)
                inputs.GenericAimInput(ahead, pocket, isCancelling: false, canUse: true);
            else if (_frame == AimFrames)
                Use(inputs, pocket, ahead);
        }
        else if (_frame < AimFrames)
        {
            if (!_showsSpecial)
                inputs.AimWeapon(ahead, slot, isCancelling: false);
            else if (inventory.IsDynamicAimSkill(slot))
                inputs.AddDynamicAimInput(ahead, slot, canceled: false, isDragging: true);
            else
                inputs.GenericAimInput(ahead, slot, isCancelling: false, canUse: true);
        }
        else if (_frame == AimFrames)
        {
            if (!_showsSpecial)
            {
                inputs.FireWeapon(ahead, slot, isCancelled: false);
            }
            else
            {
                if (inventory.IsDynamicAimSkill(slot))
                    inputs.AddStopAimDynamicInput(slot, canceled: false);
                else
                    inputs.AddStopGenericAimingInput(slot, cancelled: false);

                inputs.SpecialInputDown(ahead);
            }
        }

        // Runs, because effects of a special on the speed are invisible otherwise.
        if (_showsSpecial && _weapon == Weapons.Length - 1 && _frame > AimFrames)
            inputs.MoveInput(Vector2.UnitX);

        if (++_frame <= AimFrames + Shown[^1] + 1)
            return;

        inputs.StopMoveInput();
        _frame = 0;
        _weapon++;
    }

    private static void Use(GameInputHolder inputs, InventorySlotType pocket, Vector2 direction)
    {
        inputs.AddStopGenericAimingInput(pocket, cancelled: false);
        inputs.UseConsumableInput(pocket, direction);
    }

    private void Dress(PlayerController own)
    {
        if (_skin == 0)
            return;

        var character = GameCore.Config.Find<CharactersConfigObject>()!.GetCharacter(Enum.Parse<CharacterEnum>(_animal, ignoreCase: true).ToCharacterId()!, _skin);
        if (character.Exists())
            own.GetComponent<PlayerRendererController>()!.Renderer!.SetupCharacterRenderer(character, character.Skin.Model!);
    }

    /// <summary>Gives the animal its next weapon and places a motionless opponent in front of it.</summary>
    private void Prepare(PlayerController own)
    {
        if (_isRunning)
        {
            StagedMatch.Face(own, Runs[_weapon].From, Runs[_weapon].Distance);
            return;
        }

        StagedMatch.Face(own, Place, _showsSpecial ? SpecialDistances[_weapon] : Distance);
        var inventory = own.GetComponent<GameInventoryController>()!;
        if (_showsSpecial)
        {
            inventory.ResetCooldown(InventorySlotType.Special);
            return;
        }

        if (_showsItems)
        {
            inventory.AddSkill(GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, Items[_weapon]).GetSkillProfile(SkillRarity.None)!, out _);
            return;
        }

        var category = inventory.GetSupportedCategory(Weapons[_weapon]);
        inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category).GetSkillProfile(_rarity)!, out _);
    }
}
