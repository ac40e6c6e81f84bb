/*
 * Lays out the models, sprites and templates of a folder in a grid and films them with a tilted
 * orthographic camera. Show loads the things, derives the grid from their number and size, lets
 * Place create each one and sets up ground and camera through Film. Templates with particles
 * become Effect entries, which Update restarts and moves by the time in _played. Save runs frames
 * until that time reaches each moment and then writes the picture.
 */
using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Desktop;
using Engine.Particles;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;

namespace Thicket.Views;

/// <summary>Shows all models, icons and effects of a folder side by side, each with its name.</summary>
[View(IsFallback = true)]
internal sealed partial class Shelf : Behaviour, IView, IPictured
{
    [Dependency] private static partial Screen Screen { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const float LabelShare = 0.085f;

    /// <summary>Distance between rows relative to columns. Larger, because the camera looks at an angle.</summary>
    private const float Depth = 1.45f;

    /// <summary>The part of a weapon's template that the animal holds.</summary>
    private const string Grip = "weapon_base";

    /// <summary>Seconds after which pictures of effects are taken.</summary>
    private static readonly float[] Moments = [0.1f, 0.3f, 0.8f];

    /// <summary>
    /// Filled by Place. If it stays empty, Save writes a single picture.
    /// </summary>
    private readonly List<Effect> _effects = [];
    /// <summary>
    /// Seconds summed up in Update. Effects and the moments of pictures share this time.
    /// </summary>
    private float _played;

    public static bool Show(string place)
    {
        var content = Assets.Main;
        var palettes = content.NamesIn(place).Select(content.Load<Texture>).Where(static palette => palette.Exists()).ToArray();
        // False sorts before true and the sort is stable, so sprites come last and the order is
        // otherwise kept.
        var things = content.NamesIn(place).Select(name => Load(content, name)).Where(static thing => thing.Exists()).Select(static thing => thing!)
            .OrderBy(static thing => thing is Sprite).ToArray();
        if (things.Length == 0)
            return false;

        // The largest thing sets the size of all cells, with 15 % to spare. Sprites alone give 0.6
        // * 1.15 = 0.69.
        var size = Math.Clamp(things.Max(SizeOf) * 1.15f, 0.6f, 4.6f);
        // Ten things give the root of 13.5, about 3.7, so 4 columns. The rows are rounded up too:
        // (10 + 3) / 4 = 3.
        var columns = (int)MathF.Ceiling(MathF.Sqrt(things.Length * 1.35f));
        var rows = (things.Length + columns - 1) / columns;
        var shelf = new SceneObject(nameof(Shelf)).AddComponent<Shelf>();
        for (var i = 0; i < things.Length; i++)
        {
            var palette = palettes.Length > 0 ? palettes[i % palettes.Length] : null;
            // Centres the grid on the origin, with the first row at the largest z. With 4 columns
            // and 3 rows, i = 5 falls in column 1 of row 1, at x = -0.5 * size and z = 0.
            shelf.Place(things[i], new Vector3((i % columns - (columns - 1) / 2f) * size, 0, ((rows - 1) / 2f - i / columns) * size * Depth), size, palette);
        }

        Film(columns * size, (rows + 0.15f) * size * Depth);
        return true;
    }

    /// <summary>Writes a picture. Effects get a further picture for each later moment.</summary>
    public void Save(IRenderDevice device, string file)
    {
        var picture = new RenderTexture(Screen.Width, Screen.Height);
        Camera.Main!.TargetTexture = picture;
        for (var moment = 0; moment < (_effects.Count == 0 ? 1 : Moments.Length); moment++)
        {
            // Runs at least one frame for each picture, so there is something drawn to read.
            do
                Runtime.Current.Frame(1 / 60.0);
            while (_played < Moments[moment]);

            // The first picture keeps its name, and later ones insert a number: "a.png",
            // "a.2.png", "a.3.png".
            var name = moment == 0 ? file : Path.ChangeExtension(file, $"{moment + 1}{Path.GetExtension(file)}");
            Screenshot.Save(device.ReadPixels(picture), picture.Width, picture.Height, name);
        }
    }

    protected override void Update()
    {
        _played += Runtime.Current.Time.Delta;
        foreach (var effect in _effects)
            effect.Follow(_played);
    }

    /// <summary>
    /// Tries model, sprite and template in this order. A template needs a renderer and must not
    /// contain a canvas, counting inactive children as well. Null makes Show drop the name.
    /// </summary>
    private static EngineObject? Load(Bundle content, string name)
    {
        if (content.Load<Model>(name) is { } model)
            return model;
        if (content.Load<Sprite>(name) is { } picture)
            return picture;

        return content.Load<SceneObject>(name) is { } template && template.GetComponentInChildren<Renderer>(includeInactive: true).Exists() && !template.GetComponentInChildren<Canvas>(includeInactive: true).Exists()
            ? template
            : null;
    }

    /// <summary>
    /// Estimates the width a thing needs. Only models are measured, and the other kinds have fixed
    /// values. Place also uses it to scale models.
    /// </summary>
    private static float SizeOf(EngineObject thing) => thing switch
    {
        Model model => model.Mesh.Bounds.Extents.Length() * 1.7f,
        Sprite => 0.6f,
        SceneObject template when template.GetComponentInChildren<ParticleSystem>(includeInactive: true).Exists() => 3.4f,
        _ => 2.4f,
    };

    private static void Film(float width, float depth)
    {
        var ground = new SceneObject("Ground").AddComponent<MeshRenderer>();
        ground.Mesh = MeshShapes.Ground(200, 200);
        ground.SharedMaterials = [new Material("Ground")];
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Orthographic = true;
        // The size is half the visible height. It must fit the depth, shortened by the tilt to
        // about 0.77, and the width divided by the aspect, so the larger one counts, with 4 % to
        // spare.
        camera.OrthographicSize = MathF.Max(depth * MathF.Sin(50 * MathF.PI / 180), width / Screen.Aspect) / 2 * 1.04f;
        camera.Transform.Rotation = Rotation.FromEuler(50, 0, 0);
        // The distance of 60 doesn't affect the scale, because the camera is orthographic.
        camera.Transform.Position = camera.Transform.Forward * -60 + new Vector3(0, 0, depth * 0.02f);
    }

    private void Place(EngineObject thing, Vector3 at, float size, Texture? palette)
    {
        var label = new SceneObject("Label").AddComponent<TextMesh>();
        label.Look = Assets.Load<TextLook>("LabelText");
        label.Text = thing.Name;
        // From 18 characters on, the second term is smaller, so long names shrink in proportion to
        // their length.
        label.FontSize = MathF.Min(size * LabelShare, size * 1.5f / thing.Name.Length);
        label.Transform.SetPose(at + new Vector3(0, 0.15f, -0.45f) * size, Rotation.FromEuler(50, 0, 0));
        switch (thing)
        {
            case Model model:
                var shown = model.Create().Transform;
                // Enlarges small models up to 1.8 times, but never shrinks one.
                shown.LocalScale = new Vector3(Math.Clamp(size / SizeOf(model), 1, 1.8f));
                // Lifts the lowest point just above the ground. With Min.Y = -0.5 and scale 1.2,
                // the model rises by 0.66 and its bottom is at 0.06.
                shown.SetPose(at + new Vector3(0, (0.05f - model.Mesh.Bounds.Min.Y) * shown.LocalScale.X, 0), Rotation.Yaw(125));
                Colour(shown.SceneObject, palette);
                break;
            case Sprite picture:
                var icon = new SceneObject(picture.Name).AddComponent<SpriteRenderer>();
                (icon.Sprite, icon.Height) = (picture, size * 0.78f);
                icon.Transform.SetPose(at + new Vector3(0, size * 0.55f, 0), Rotation.FromEuler(50, 0, 0));
                break;
            case SceneObject template when template.GetComponentInChildren<ParticleSystem>(includeInactive: true).Exists():
                var animal = Assets.Load<Model>("Lion")!.Create().Transform;
                animal.SetPose(at, Rotation.Yaw(165));
                // Only registers the effect. Its copy is created when Follow first runs.
                _effects.Add(new Effect(template, at));
                break;
            case SceneObject template:
                var made = Create(template);
                var isHeld = template.Transform.Find(Grip).Exists();
                // Adds to the position, so an offset in the template is kept. A weapon with a grip
                // moves aside for the animal that Hold places next to it.
                made.Transform.Position += at + new Vector3(isHeld ? size * -0.22f : 0, 0.4f, 0);
                Colour(made, palette);
                if (isHeld)
                    Hold(template, at + new Vector3(size * 0.2f, 0, size * 0.1f), palette);

                break;
        }
    }

    /// <summary>Puts a weapon into an animal's hand.</summary>
    private static void Hold(SceneObject template, Vector3 at, Texture? palette)
    {
        var animal = Assets.Load<Model>("Fox")!.Create();
        animal.Transform.SetPose(at, Rotation.Yaw(130));
        var animator = animal.AddComponent<Animator>();
        animator.Controller = Assets.Load<AnimatorController>("Animal");
        animator.SetInteger("Weapon", 1);
        // Takes another copy, since the one from Place stays on the shelf, and moves its grip to
        // the socket without keeping the world pose.
        var held = Create(template).Transform.Find(Grip)!;
        held.SetParent(animal.GetComponentsInChildren<Transform>().First(static bone => bone.Name == AnimalSkeleton.WeaponSocket), keepWorldPose: false);
        Colour(held.SceneObject, palette);
    }

    /// <summary>Copies a template without its behaviour, because there is no match in which it could act.</summary>
    private static SceneObject Create(SceneObject template)
    {
        var made = template.Instantiate();
        made.SetActive(true);
        foreach (var behaviour in made.GetComponentsInChildren<Behaviour>(includeInactive: true))
            behaviour.Enabled = false;

        return made;
    }

    /// <summary>Assigns the palettes of a folder in turn, so that all of them are visible.</summary>
    private static void Colour(SceneObject shown, Texture? palette)
    {
        if (!palette.Exists())
            return;

        // The block overrides the texture for each renderer, which leaves shared materials
        // unchanged.
        var block = new MaterialPropertyBlock();
        block.SetTexture("_MainTex", palette);
        foreach (var renderer in shown.GetComponentsInChildren<MeshRenderer>())
            renderer.SetPropertyBlock(block);
    }

    /// <summary>Restarts an effect whenever it ends, and moves effects that are only visible in motion.</summary>
    private sealed class Effect
    {
        /// <summary>
        /// Radians per second, as it is multiplied by the time for SinCos. A full circle takes
        /// about 0.9 seconds.
        /// </summary>
        private const float Speed = 7;

        private readonly SceneObject _template;
        private readonly Vector3 _place;
        private readonly float _length;
        private readonly bool _moves;
        private SceneObject? _shown;
        private float _start;

        public Effect(SceneObject template, Vector3 place)
        {
            (_template, _place) = (template, place);
            foreach (var system in template.GetComponentsInChildren<ParticleSystem>(includeInactive: true))
            {
                // The system that ends last decides: a duration of 1 without delay and one of 0.5
                // with a delay of 0.8 give 1.3.
                _length = MathF.Max(_length, system.Main.Duration + system.Main.StartDelay.Scalar);
                // Emission by distance needs movement, and so do trails in world space. One such
                // system makes the whole effect move.
                _moves |= system.Emission.RateOverDistance.Scalar > 0 || (system.Trails is { Enabled: true, WorldSpace: true } && system.Main.Loop);
            }
        }

        public void Follow(float time)
        {
            // True on the first call and again 0.3 seconds after the longest system has ended. The
            // old copy is destroyed first, so an effect has one copy at a time.
            if (!_shown.Exists() || time - _start > _length + 0.3f)
            {
                if (_shown.Exists())
                    _shown.Destroy();

                _start = time;
                _shown = Create(_template);
                _shown.Transform.Position += _place;
            }

            if (!_moves)
                return;

            // Moves in a circle, so that the effect stays in its place on the shelf.
            var (sin, cos) = MathF.SinCos(time * Speed);
            // The circle only changes x and z, so the height from the template is kept.
            var height = _shown.Transform.Position.Y;
            // The angle in degrees plus 90 turns the effect along its path instead of outwards.
            _shown.Transform.SetPose((_place + new Vector3(sin, 0, cos) * 1.2f) with { Y = height }, Rotation.Yaw(time * Speed * 180 / MathF.PI + 90));
        }
    }
}
