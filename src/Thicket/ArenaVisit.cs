/*
 * Sets up a playable visit to one arena. Show loads the scene, runs frames until it is there, and
 * adds an ArenaVisit, whose Awake creates the match view and the animals. The first animal belongs
 * to the visitor and the others wander by themselves. Update then carries the joystick's direction
 * and the aim from the view to the visitor's animal.
 */
using System.Numerics;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Platform.Collections;
using Game.Platform.Texts;
using Game.Screens.Hud;

namespace Thicket;

/// <summary>Lets an animal run through an arena under the match's own camera and controls, among others that go their ways.</summary>
internal sealed partial class ArenaVisit : Behaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private static readonly string[] Animals = ["Lion", "Elephant", "Frog", "Fox", "Penguin", "Crocodile", "Owl", "Rhino"];

    private static readonly Vector3 StartPlace = new(12.2f, 0, 11.6f);

    private MatchView _view = null!;
    private Stroller _own = null!;
    private CharacterRenderer _animal = null!;

    public static bool Show(string name)
    {
        // False tells the caller that there is no such arena; nothing has been loaded or created
        // by then.
        if (Assets.Load<SceneContent>(name) is not { } scene || !scene.Exists())
            return false;

        var loading = Runtime.Current.Scenes.Load(name);
        // Nobody else drives the frames here, so the loop does it until the scene is complete.
        while (!loading.IsDone)
            Runtime.Current.Frame(0);

        Assets.Watch(Assets.Main);
        Assets.Reloaded += asset =>
        {
            // Changes to other assets are ignored, and so is a change during a running load, whose
            // scene cannot be replaced yet.
            if (asset is not SceneContent || !loading.IsDone)
                return;

            Runtime.Current.Scenes.UnloadNow(loading.Scene);
            // The handler shares this variable with Show, so the next change unloads the newest
            // scene and not the first.
            loading = Runtime.Current.Scenes.Load(name);
        };

        // Whoever compares two pictures wants to see what changed in the arena.
        Runtime.Current.Random = new RandomSource(21);
        new SceneObject("Effects").AddComponent<ParticleSystemFactoryBootstrap>();
        new SceneObject("Visit").AddComponent<ArenaVisit>();
        return true;
    }

    protected override void Awake()
    {
        _view = Assets.Load<SceneObject>("MatchView")!.Instantiate().GetComponentInChildren<MatchView>()!;
        for (var i = 0; i < Animals.Length; i++)
        {
            // Each animal stands 2.4 radians, about 137 degrees, further round and 0.9 further out
            // than the one before. This spiral keeps them apart: the second is 2.9 from the start
            // place, the eighth 8.3.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var stroller = Stroller.Create(Animals[i], i == 0 ? StartPlace : StartPlace + new Vector3(sin, 0, cos) * (2 + i * 0.9f));
            stroller.Wanders = i > 0;
            stroller.GetComponent<CharacterRenderer>()!.SetName(LocalizationManager.GetLocalizedString($"character_{Enum.Parse<CharacterEnum>(Animals[i]).ToCharacterId()}"));
            // Falls by 400 per animal, from 4000 for the first to 1200 for the eighth.
            stroller.GetComponent<CharacterRenderer>()!.SetHealth(4000 - i * 400, 4000);
            if (i == 0)
                _own = stroller;
        }

        _animal = _own.GetComponent<CharacterRenderer>()!;
        _animal.IsOwn = true;
        _view.Camera.SetMainPlayerTransform(_animal.Body, canChanceYPosition: false);
        _view.ShowHealth(3200, 4000);
        _view.ShowPlayers(Animals.Length);
        foreach (var stick in _view.WeaponJoysticks)
        {
            // The handler binds to the animal of this moment, so _animal has to be set before the
            // sticks are connected.
            stick.OnClick += _animal.Shoot;
            stick.OnDragRelease += (_, isCancelled) =>
            {
                if (!isCancelled)
                    _animal.Shoot();
            };
        }
    }

    protected override void Update()
    {
        _own.Direction = _view.MoveJoystick.Direction;
        _animal.Aim(_view.Aim);
        _view.ShowTime((int)Runtime.Current.Time.Now);
    }
}
