using System.Numerics;
using Engine;
using Engine.Physics;
using Game.Presentation.Characters;
using Game.Ui.Hud;

namespace Thicket;

/// <summary>Lets an animal run through an arena under the match's own camera and controls, among others that go their ways.</summary>
internal sealed class ArenaVisit : Behaviour
{
    private static readonly string[] Animals = ["Lion", "Elephant", "Frog", "Fox", "Penguin", "Crocodile", "Owl", "Rhino"];

    private static readonly Vector3 StartPlace = new(-2.5f, 0, -8.5f);

    private MatchView _view = null!;
    private Stroller _own = null!;
    private CharacterRenderer _animal = null!;

    public static bool Show(string name)
    {
        if (AssetDatabase.Current.Load<SceneContent>(name) is not { } scene || !scene.Exists())
            return false;

        var loading = Runtime.Current.Scenes.Load(name);
        while (!loading.IsDone)
            Runtime.Current.Frame(0);

        AudioSystem.Current.AddBank("CommonSounds", AssetDatabase.Current.Load<AudioBank>("CommonSounds")!).Forget();
        new SceneObject("Visit").AddComponent<ArenaVisit>();
        return true;
    }

    protected override void Awake()
    {
        _view = AssetDatabase.Current.Load<SceneObject>("MatchView")!.Instantiate().GetComponentInChildren<MatchView>()!;
        for (var i = 0; i < Animals.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var stroller = Stroller.Create(Animals[i], i == 0 ? StartPlace : StartPlace + new Vector3(sin, 0, cos) * (2 + i * 0.9f));
            stroller.Wanders = i > 0;
            stroller.GetComponent<CharacterRenderer>()!.SetName(Animals[i]);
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
