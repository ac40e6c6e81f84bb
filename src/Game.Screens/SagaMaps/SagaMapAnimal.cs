using System.Numerics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Platform.Geometry;
using Game.Screens.Characters;

namespace Game.Screens.SagaMaps;

/// <summary>The living animal beside a level. While the level is locked, the animal shows as a dark silhouette.</summary>
internal sealed class SagaMapAnimal(SceneObject land, Vector3 level)
{
    private const float SecondsToAppear = 0.3f;

    /// <summary>The distance behind the level in metres, the angle in degrees, and the scale.</summary>
    private const float Behind = 1.15f, Yaw = 172, Size = 1.15f;

    private static readonly Color Shade = new(0.16f, 0.13f, 0.32f, 0.72f);

    private SceneObject? _floor;
    private CharacterRenderer? _renderer;
    private Task<Mesh>? _mesh;
    private Task<SceneObject?>? _template;

    public bool IsLocked
    {
        get;
        set
        {
            field = value;
            Tint();
        }
    }

    public bool IsSeen
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            if (_floor.Exists())
                _floor.SetActive(value);
        }
    }

    /// <summary>Does the next step of loading the animal. Expensive work runs on other threads.</summary>
    /// <returns>True once the animal shows, or cannot be loaded.</returns>
    public bool Load(string id)
    {
        if (_renderer.Exists())
            return true;

        var animal = new ShownCharacter(id).Character;
        var model = animal.Exists() ? animal.Skin.Model : null;
        if (!model.Exists() || CharacterObject.LowQuality || Runtime.Current.Options.Headless)
            return true;

        _mesh ??= Task.Run(() => model.Mesh);
        _template ??= animal!.LoadRendererTemplateAsync();
        if (!_mesh.IsCompleted || !_template.IsCompleted)
            return false;

        if (!_floor.Exists())
        {
            _floor = new SceneObject(id, land);
            _floor.Transform.LocalPosition = level + new Vector3(0, 0, Behind);
        }

        _floor.SetActive(true);
        _renderer = CharacterRenderer.Create(model, _template.Result, _floor);
        _renderer.Setup(animal!, land, withSound: false, firstSoundDisabled: true);
        _renderer.Transform.LocalEulerAngles = new Vector3(0, Yaw, 0);
        _renderer.Transform.LocalScale = Vector3.Zero;
        _renderer.Transform.TweenScale(Size, SecondsToAppear).Ease(Ease.OutBack).For(_renderer);
        _renderer.RestCharStore(Runtime.Current.Random.Range(0.8f, 1.1f));
        Tint();
        _floor.SetActive(IsSeen);
        return true;
    }

    /// <summary>Plays the animal's greeting for a player who opens its level.</summary>
    public void Greet()
    {
        if (_renderer.Exists() && !IsLocked)
            _renderer.ForcePlayCharStore();
    }

    public void Unload()
    {
        if (_renderer.Exists())
            _renderer.SceneObject.Destroy();

        (_renderer, _mesh, _template) = (null, null, null);
    }

    public void Destroy()
    {
        if (_floor.Exists())
            _floor.Destroy();
    }

    private void Tint()
    {
        if (_renderer.Exists())
            _renderer.Look.SetMaterialColor(IsLocked ? Shade : Color.Clear);
    }
}
