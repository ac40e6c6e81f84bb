using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;
using Game.Platform.Geometry;

namespace Game.Screens.Characters;

/// <summary>One animal of the ring: its position, its model, and the texts about it.</summary>
/// <param name="standHeight">Height of the stand below the animal.</param>
internal sealed class SelectableChar(ShownCharacter character, SceneObject ring, SceneObject? stand, float standHeight, SceneObject listener)
{
    private const float SecondsToAppear = 0.3f;

    private const float ShareOfMaxScale = 0.95f;

    /// <summary>The angle in degrees by which all animals look to the side.</summary>
    private const float RestingYaw = -12;

    /// <summary>How far the animal in front steps forward and down, in units of the ring.</summary>
    private const float StepAhead = 500, StepDown = -20;

    /// <summary>Additional distance between the animal in front and its neighbours, as a share of the distance between two animals.</summary>
    private const float Gap = 0.25f;

    private SceneObject? _floor;
    private CharacterRenderer? _renderer;
    private CharacterObject? _dressedAs;
    private Task<Mesh>? _mesh;
    private Task<SceneObject?>? _template;
    private bool _isPosing;
    private bool _isArmed;
    private bool _isStudied;
    private bool _isFlat;

    public ShownCharacter Character => character;

    /// <summary>The view of the animal's state; none before the animal comes into view for the first time.</summary>
    public CharStateView? State { get; set; }

    /// <summary>Position on the ring, with the front at 0.</summary>
    public float Distance { get; set; }

    /// <summary>How far in front the animal is, from 0 at the side to 1.</summary>
    public float Front { get; private set; }

    /// <summary>The stand of the animal, created at the first use.</summary>
    public Transform Floor => MakeFloor();

    /// <summary>Whether the animal is near enough to the front to be shown.</summary>
    public bool IsSeen
    {
        get;
        set
        {
            field = value;
            if (value || _floor.Exists())
                Floor.SceneObject.SetActive(value);

            if (State.Exists())
                State.SetVisible(value);
        }
    }

    /// <summary>Height of the top of the head.</summary>
    public float Height { get; private set; } = 1.5f;

    /// <summary>Moves the animal to a position on the ring.</summary>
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

    /// <summary>Whether the model is complete: in the current skin and with its weapon. At low graphics quality a picture takes its place.</summary>
    public bool IsWhole => _isStudied && _dressedAs.Exists() && _dressedAs == character.Character && _isFlat == CharacterObject.LowQuality && (_isArmed || !_renderer.Exists());

    /// <summary>Runs the next step of creating the animal. Slow steps run on other threads.</summary>
    /// <returns>False while there is no step to run on this thread.</returns>
    public bool Load()
    {
        var animal = character.Character;
        if (!animal.Exists() || IsWhole)
            return false;

        if (animal == _dressedAs && _isFlat == CharacterObject.LowQuality)
        {
            if (_isArmed)
                Study();
            else
                Arm();

            return true;
        }

        // Without a screen there is no model to show.
        var model = animal.Skin.Model;
        if (!model.Exists() || CharacterObject.LowQuality || Runtime.Current.Options.Headless)
        {
            Unload();
            (_dressedAs, _isFlat) = (animal, CharacterObject.LowQuality);
            State!.IsFlat = _isFlat;
            return true;
        }

        _mesh ??= Task.Run(() => model.Mesh);
        _template ??= animal.LoadRendererTemplateAsync();
        if (!_mesh.IsCompleted || !_template.IsCompleted)
            return false;

        var template = _template.Result;
        Unload();
        (_dressedAs, _isFlat) = (animal, false);
        State!.IsFlat = false;
        Place(animal, model, template);
        return true;
    }

    /// <summary>Lets the animal greet and stay animated, or lets it rest.</summary>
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

        _renderer.RestCharStore(Runtime.Current.Random.Range(0.8f, 1.1f));
        _renderer.ForceStopLobbySounds();
    }

    /// <summary>Sets whether the animal's greetings are heard.</summary>
    public void SetHeard(bool isHeard)
    {
        if (_renderer.Exists())
            _renderer.SetLobbySoundStatus(isHeard);
    }

    public void Unload()
    {
        if (_renderer.Exists())
            _renderer.SceneObject.Destroy();

        (_renderer, _mesh, _template, _isArmed) = (null, null, null, false);
    }

    /// <summary>The scale of animals that are larger than the others.</summary>
    private static float SizeOf(string key) => key switch
    {
        "kangaroo" or "hippo" => 0.8f,
        "reindeer" => 0.82f,
        "giraffe" or "elephant" => 0.9f,
        _ => 1,
    };

    /// <summary>How far in front an animal is, from 1 in front to 0 at half the distance to the next animal.</summary>
    private static float Blend(float away)
    {
        var share = MathF.Max(0, (away - 0.2f) / 0.8f);
        return share <= 0.5f ? 1 - 2 * share * share : 2 * (share - 1) * (share - 1);
    }

    private void Place(CharacterObject animal, Model model, SceneObject? template)
    {
        MakeFloor();

        // The new model has to awake, even if the animal has left the view while it was loading.
        var isSeen = _floor!.ActiveSelf;
        _floor.SetActive(true);
        var size = SizeOf(animal.Key);
        _renderer = CharacterRenderer.Create(model, template, _floor);
        _renderer.Setup(animal, listener, withSound: true, firstSoundDisabled: false);
        (_renderer.Transform.LocalPosition, _renderer.Transform.LocalEulerAngles) = (new Vector3(0, standHeight, 0), new Vector3(0, RestingYaw, 0));
        _renderer.Transform.LocalScale = Vector3.Zero;
        _renderer.Transform.TweenScale(size, SecondsToAppear).Ease(Ease.OutBack).For(_renderer);
        Height = standHeight + model.Mesh.Bounds.Max.Y * size;
        _isPosing = true;
        Pose(false);
        _floor.SetActive(isSeen);
    }

    private void Arm()
    {
        _isArmed = true;
        if (_renderer.Exists() && character.Weapon is var weapon && weapon.Exists())
            _renderer.Shoulder(weapon);
    }

    private void Study()
    {
        _isStudied = true;
        if (!Runtime.Current.Options.Headless)
            character.Study();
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
