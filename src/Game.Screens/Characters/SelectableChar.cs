using System.Numerics;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Screens.Characters;

/// <summary>One animal of the ring: its place there, its model, and what is told of it.</summary>
internal sealed class SelectableChar(ShownCharacter character, SceneObject ring, SceneObject? stand, SceneObject listener)
{
    private const float ShareOfMaxScale = 0.95f;

    /// <summary>Whoever is in front turns a little to the side.</summary>
    private const float RestingYaw = -12;

    /// <summary>How far the animal in front steps forward, and down.</summary>
    private const float StepAhead = 500, StepDown = -20;

    /// <summary>What is next to the front keeps its distance, in parts of the way to the next animal.</summary>
    private const float Gap = 0.25f;

    private const SkillRarity ShownRarity = SkillRarity.Legendary;

    private SceneObject? _floor;
    private CharacterRenderer? _renderer;
    private CharacterObject? _dressedAs;
    private bool _isPosing;

    public ShownCharacter Character => character;

    /// <summary>None before the animal first came into sight.</summary>
    public CharStateView? State { get; set; }

    public bool HasModel => _renderer.Exists();

    /// <summary>How far it is to the front, from 0 at the side to 1.</summary>
    public float Front { get; private set; }

    public Transform? Floor => _floor.Exists() ? _floor.Transform : null;

    /// <summary>Above its head.</summary>
    public float Height { get; private set; } = 1.5f;

    /// <summary>Moves the animal to a place of the ring.</summary>
    public void SetPosition(float place, float spacing, float minScale, float maxScale)
    {
        var away = MathF.Min(MathF.Abs(place) / (spacing / 2), 1);
        Front = Blend(away);
        var isInFront = away < 1;
        var floor = MakeFloor();
        floor.LocalScale = new Vector3(((maxScale - minScale) * Front + minScale) * ShareOfMaxScale);
        floor.LocalPosition = isInFront
            ? new Vector3(place * 1.5f, StepDown * Front, StepAhead * Front)
            : new Vector3(place + MathF.Sign(place) * spacing * Gap, 0, 0);
    }

    /// <summary>Makes the model, if the animal has one; again once it wears something else.</summary>
    public void Load(SkillObject? weapon)
    {
        var animal = character.Character;
        if (!animal.Exists() || (_renderer.Exists() && animal == _dressedAs))
            return;

        Unload();
        _dressedAs = animal;
        if (!animal.Skin.Model.Exists())
            return;

        MakeFloor();
        _renderer = CharacterRenderer.Create(animal.Skin.Model, animal.LoadRendererTemplate(), _floor!);
        _renderer.Transform.LocalScale = new Vector3(SizeOf(animal.Key));
        _renderer.Setup(animal, listener, withSound: true, firstSoundDisabled: false);
        if (weapon.Exists())
        {
            var rarity = weapon.Rarity.LastOrDefault(static rarity => rarity <= ShownRarity);
            _renderer.ChangeWeapon(InventorySlotType.FirstWeapon, weapon.GetTemplate(isUnique: false), weapon.GetTextureFromRarity(rarity), forceCreate: true);
        }

        Height = animal.Skin.Model.Mesh.Bounds.Max.Y * SizeOf(animal.Key);
        Turn(0);
        _isPosing = true;
        Pose(false);
    }

    /// <summary>Greets and goes on living, or stands still.</summary>
    public void Pose(bool isPosing)
    {
        if (!_renderer.Exists() || _isPosing == isPosing)
            return;

        _isPosing = isPosing;
        if (isPosing)
        {
            _renderer.PlayCharStore(disableRandomSound: false);
            return;
        }

        _renderer.StopCharStore();
        _renderer.ForceStopLobbySounds();
    }

    public void Turn(float degrees)
    {
        if (_renderer.Exists())
            _renderer.Transform.LocalEulerAngles = new Vector3(0, RestingYaw + degrees, 0);
    }

    public void Unload()
    {
        if (_renderer.Exists())
            _renderer.SceneObject.Destroy();

        _renderer = null;
    }

    /// <summary>Some animals are larger than all others.</summary>
    private static float SizeOf(string key) => key switch
    {
        "kangaroo" or "hippo" => 0.8f,
        "reindeer" => 0.82f,
        "giraffe" or "elephant" => 0.9f,
        _ => 1,
    };

    /// <summary>From 1 in front to 0 at half the way to the next animal.</summary>
    private static float Blend(float away)
    {
        var share = MathF.Max(0, (away - 0.2f) / 0.8f);
        return share <= 0.5f ? 1 - 2 * share * share : 2 * (share - 1) * (share - 1);
    }

    private Transform MakeFloor()
    {
        if (_floor.Exists())
            return _floor.Transform;

        _floor = new SceneObject(character.Id, ring);
        if (stand.Exists())
            stand.Instantiate(_floor);

        return _floor.Transform;
    }
}
