using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Specials;

namespace Thicket.Views;

/// <summary>Shows an animal or a skin with everything that its renderer adds: how it greets, uses its special and wins.</summary>
/// <remarks>"Show.Fox3" takes the fox's fourth skin. A picture has a row for each action and a column for each moment.</remarks>
[View]
internal sealed partial class SkinShow : Behaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string ViewName = "Show";
    private const int TileWidth = 440;
    private const int TileHeight = 360;
    private const int FramesOfAction = 220;

    /// <summary>The frames of the pictures, counted from the start of an action.</summary>
    private static readonly int[] Moments = [1, 12, 24, 40, 60, 90, 125, 170];

    /// <summary>Where animals stand and look. They use their special to the side, so that the picture shows how far it reaches.</summary>
    private static readonly (float X, float Yaw)[] Places = [(0, 160), (-1.3f, 110), (0, 160)];

    private static readonly Action<CharacterRenderer>[] Actions =
    [
        static animal => animal.ForcePlayCharStore(),
        static animal => animal.BeginSpecial(new SpecialProperties("", Duration: 0.2f)),
        static animal => animal.SetupWinAnimation(),
    ];

    private CharacterRenderer _animal = null!;
    private Model _model = null!;
    private SceneObject? _template;
    private CharacterObject? _character;
    private int _action;
    private int _frame;

    public static bool Show(string name)
    {
        if (name.Split('.') is not [ViewName, var shown] || Assets.Load<Model>(shown) is not { } model)
            return false;

        var view = new SceneObject(ViewName).AddComponent<SkinShow>();
        view._model = model;
        view._character = Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.FirstOrDefault(animal => animal.Skins.Any(skin => skin.Model == model));
        // An animal that nobody can play has a renderer of its name.
        view._template = view._character.Exists()
            ? view._character.LoadRendererTemplate(view._character.Skins.First(skin => skin.Model == model))
            : Assets.Load<SceneObject>($"{shown}Renderer");

        ViewContent.Present(new Bounds(new Vector3(0, 1, 0), new Vector3(1.6f, 1.8f, 0.5f)));
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        var strip = new FilmStrip(device, Moments.Length, Actions.Length, TileWidth, TileHeight);
        while (_action < Actions.Length)
            strip.Frame(Array.IndexOf(Moments, _frame), _action, (1280 - TileWidth) / 2, (720 - TileHeight) / 2);

        strip.Save(file);
    }

    protected override void Update()
    {
        if (_frame == 0)
        {
            if (_animal.Exists())
                _animal.SceneObject.DestroyNow();

            _animal = CharacterRenderer.Create(_model, _template, SceneObject);
            var (x, yaw) = Places[_action % Places.Length];
            _animal.Transform.SetPose(new Vector3(x, 0, 0), Rotation.Yaw(yaw));
            _animal.Setup(_character, SceneObject, withSound: false, firstSoundDisabled: true);
            Actions[_action % Actions.Length](_animal);
        }

        if (++_frame <= FramesOfAction)
            return;

        _frame = 0;
        _action++;
    }
}
