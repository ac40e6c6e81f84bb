/*
 * Loads an arena, or the island for a single section, and puts a playable animal with seven others
 * into it. Show waits for the scene, looks for free ground and creates the visit there. Awake then
 * builds the match view and the strollers around that place, and Update passes the joysticks on to
 * the player's own animal. The arena has to be loaded before the search for room, which asks the
 * current arena about buildings and floor.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Screens.Hud;

namespace Thicket.Views;

/// <summary>Lets an animal run through an arena with the camera and controls of a match, among other animals.</summary>
internal sealed partial class ArenaVisit : Behaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>
    /// The order matters: the first animal is the player's, the fourth appears as a teammate. Each
    /// name also has to be a CharacterEnum value, or parsing it in Awake throws.
    /// </summary>
    private static readonly string[] Animals = ["Lion", "Crab", "Flamingo", "Panda", "Snake", "Octopus", "Peacock", "Raccoon"];

    private static readonly Vector3 StartPlace = new(12.2f, 0, 11.6f);

    /// <summary>The arena in which single sections are shown.</summary>
    private const string SectionsHome = "Island";

    private static readonly Vector3 HomePlace = new(-24, 0, 14);

    private GameplayView _view = null!;
    private Stroller _own = null!;

    public static bool Show(string name)
    {
        if (Assets.Load<SceneContent>(name) is not { } scene || !scene.Exists())
            return false;

        // A scene without an ArenaRoot under any of its roots counts as a section. It is shown
        // within the island, so it has to be listed there.
        var isSection = !scene.Roots.Any(static root => root.GetComponentInChildren<ArenaRoot>().Exists());
        if (isSection && !IsListed(name))
            throw new SettingException($"The island does not list {name}. It needs a line in content/arena/sections/Sections.set.xml, and another one in content/arena/Island.set.xml.");

        var arena = isSection ? SectionsHome : name;
        var loading = Runtime.Current.Scenes.Load(arena);
        // Loading progresses with the frames. They last 0 seconds, so no time passes meanwhile.
        while (!loading.IsDone)
            Runtime.Current.Frame(0);

        Assets.Watch(Assets.Main);
        Assets.Reloaded += asset =>
        {
            // Any reloaded scene content, such as a section, replaces the whole arena. Changes
            // during a running load are ignored. The handler shares the variable with Show, so
            // that the next reload unloads the latest scene.
            if (asset is not SceneContent || !loading.IsDone)
                return;

            Runtime.Current.Scenes.UnloadNow(loading.Scene);
            loading = Runtime.Current.Scenes.Load(arena);
        };

        // A fixed seed, so that two pictures differ only if the arena has changed.
        Runtime.Current.Random = new RandomSource(21);
        new SceneObject("Effects").AddComponent<ParticleSystemFactoryBootstrap>();
        var visit = new SceneObject("Visit");
        // Awake places the animals around this position, so it is set before the component is
        // added.
        visit.Transform.Position = FindRoom(isSection ? scene.Roots[0].Transform.Position : arena == SectionsHome ? HomePlace : StartPlace);
        visit.AddComponent<ArenaVisit>();
        return true;
    }

    /// <summary>
    /// Compares the exact path with the sections collected for the highest quality level.
    /// </summary>
    private static bool IsListed(string section) =>
        EnvironmentLoadingHelpers.CollectSectionScenes(Assets.Load<EnvironmentSpec>("IslandEnvironment")!, QualityLevel.UltraHigh).Any(listed => listed.Scene.ScenePath == section);

    /// <summary>Finds the nearest dry and empty place on a widening spiral.</summary>
    private static Vector3 FindRoom(Vector3 around)
    {
        // Each step turns by 2.4 radians, about 137 degrees, and the distance grows with the root:
        // 0 at first, 10 at step 100, almost 20 at the last. If no place is free, the starting
        // point is returned.
        for (var i = 0; i < 400; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var place = around + new Vector3(sin, 0, cos) * MathF.Sqrt(i);
            if (!ArenaRoot.Current.Exists() || (!ArenaRoot.Current.IsBuiltOn(place.ToVector2(), 1) && !ArenaRoot.FloorAt(place.ToVector2()).IsFeature()))
                return place;
        }

        return around;
    }

    protected override void Awake()
    {
        _view = Assets.Load<SceneObject>("GameplayView")!.Instantiate().GetComponentInChildren<GameplayView>()!;
        for (var i = 0; i < Animals.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The player's animal stands in the middle, the others on a spiral from 2.9 to 8.3
            // units away.
            var stroller = Stroller.Create(Animals[i], Transform.Position + new Vector3(sin, 0, cos) * (i == 0 ? 0 : 2 + i * 0.9f));
            stroller.Wanders = i > 0;
            stroller.Shown.SetPlayerColors(new PlayerSide(IsHolder: i == 0, IsSameTeam: i == 3));
            stroller.Shown.Label.SetupPlayerStats(Localize($"character_{Enum.Parse<CharacterEnum>(Animals[i]).ToCharacterId()}"), default, 4000);
            // Gives every label another state, from 4000 health without shield down to 1200 with a
            // shield of 1050.
            stroller.Shown.Label.SetupHealthBar(4000 - i * 400, 4000, 4000, shield: i * 150, atOnce: true);
            if (i == 0)
                _own = stroller;
        }

        _own.Shown.SetLocalPlayer(true);
        _own.Shown.ChangeWeapon(InventorySlotType.FirstWeapon, Assets.Load<SceneObject>("BowWeapon"), weaponTexture: null, forceCreate: true);
        _view.CameraController.SetMainPlayerTransform(_own.Transform, canChanceYPosition: false);
        _view.ShowHealth(3200, 4000, level: 0);
        _view.TopBar.PlayersAlive = Animals.Length;
        foreach (var stick in _view.WeaponJoysticks)
        {
            stick.OnClick += Shoot;
            stick.OnDragRelease += (_, isCancelled) =>
            {
                // A drag that ends as cancelled must not shoot, while a click does so at once.
                if (!isCancelled)
                    Shoot();
            };
        }
    }

    protected override void Update()
    {
        _own.Direction = _view.MoveJoystick.Direction;
        // While aiming, the animal faces the aim instead of its way. Without an aim, or with a
        // zero one that has no direction, this override is switched off again.
        if (_view.Aim is { } aim && aim != Vector2.Zero)
            _own.Shown.Character!.SetRotation(true, new Vector3(0, Rotation.YawOf(aim.ToVector3()), 0));
        else
            _own.Shown.Character!.SetRotation(false);
        _view.TopBar.SetTime((int)Runtime.Current.Time.Now);
    }
    private void Shoot() => _own.Shown.Character!.ShowShootAnim();
}
