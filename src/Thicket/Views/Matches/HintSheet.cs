/*
 * Lays out one sample of each kind of aiming hint in a grid. Show collects the hints and places
 * the camera, and Add gives each hint its own fox, crate and skill data. The class plays two
 * parts: its static methods build the scene, while an instance on each fox shows that fox's hint
 * again in every Update.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Thicket.Views;

/// <summary>Shows the aiming hints on the ground for each kind of weapon and special, at a wall and in the open.</summary>
/// <remarks>"Hints.Waiting" shows them while the skill is not ready.</remarks>
[View]
internal sealed partial class HintSheet : Behaviour, IView
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial LayerNames LayerNames { get; }

    private const string SheetName = "Hints";
    private const int Columns = 4;
    private const float Width = 9.6f;
    private const float Depth = 5.6f;

    private static readonly SkillSubCategory[] Specials = [SkillSubCategory.AirPull, SkillSubCategory.DashLifeSteal];

    private SkillHintRenderer _ground = null!;
    private SkillHint _hint = null!;
    private NetworkData _data = null!;
    private float _readiness = 1;

    public static bool Show(string name)
    {
        if (name.Split('.') is not [var sheet, .. var details] || !sheet.Equals(SheetName, StringComparison.OrdinalIgnoreCase))
            return false;

        var floor = new SceneObject("Ground").AddComponent<MeshRenderer>();
        floor.Mesh = MeshShapes.Ground(160, 160);
        floor.SharedMaterials = [new Material("Ground")];
        // Weapon hints come first and DistinctBy keeps the first of each type, so a special whose
        // hint type is already present adds no second sample.
        var hints = Classes.With<AimsAttribute>().Select(static aims => aims.Create())
            .Concat(Specials.Select(static special => Classes.With<AimsSpecialAttribute>().Find(special)!.Create())).DistinctBy(static hint => hint.GetType()).ToList();
        // Index 5 lands in column 1 of row 1, at (9.6, 0, -5.6). Any further word in the name, not
        // only "Waiting", lowers the readiness to 0.4.
        for (var i = 0; i < hints.Count; i++)
            Add(hints[i], new Vector3(i % Columns * Width, 0, -(i / Columns) * Depth), wall: new Vector3(4.4f, 0, i % 2 == 0 ? 1.1f : 0.3f), details.Length > 0 ? 0.4f : 1);

        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.FieldOfView = 28;
        camera.Transform.Rotation = Rotation.FromEuler(52, 0, 0);
        // Looks at x = 3.65 * 9.6 / 2 = 17.52, then backs off 48 units against the view direction,
        // so the rotation must be set first.
        camera.Transform.Position = new Vector3((Columns - 0.35f) * Width / 2, 0, -Depth + 0.4f) - camera.Transform.Forward * 48;
        return true;
    }

    /// <summary>
    /// The exact comparison with 1 works because the readiness is assigned as 1 or 0.4 and never
    /// calculated.
    /// </summary>
    protected override void Update() =>
        _ground.Show(
            _hint,
            new AimedSkill(new SkillProfile(_data), new SkillHintProperties(Vector2.UnitX * 0.9f, isCancelling: false, canUse: _readiness == 1, SkillCategory.None) { Readiness = _readiness }),
            Transform.Position,
            facing: Vector3.UnitZ,
            playerRadius: 0.5f);

    private static void Add(SkillHint hint, Vector3 place, Vector3 wall, float readiness)
    {
        var animal = Assets.Load<Model>("Fox")!.Create();
        animal.Transform.SetPose(place, Rotation.Yaw(90));
        var crate = Assets.Load<SceneObject>("Prop.Crate")!.Instantiate();
        crate.Layer = LayerNames.Find("Obstacle");
        crate.Transform.Position = place + wall;

        var data = new NetworkData();
        data.Set(6.5f, NetworkDataType.Range);
        data.Set(hint is BombHint or ArrowRainHint or FocusThrowHint or BombProjectileHint ? 1.7f : 0.6f, NetworkDataType.Radius);
        data.Set(0.5f, NetworkDataType.MinValue);
        // The casts make the whole expression a short. Plain literals would pass an int to Set.
        data.Set(hint is RoundMeleeHint ? (short)360 : hint is SniperHint ? (short)0 : (short)50, NetworkDataType.Angle);
        // Must follow the general range of 6.5. With 2.2, the range ends before the crate, which
        // stands 4.4 away along x.
        if (hint is RoundMeleeHint)
            data.Set(2.2f, NetworkDataType.Range);

        var shown = animal.AddComponent<HintSheet>();
        (shown._hint, shown._data, shown._readiness) = (hint, data, readiness);
        shown._ground = Assets.Load<SceneObject>("SkillHintRenderer")!.Instantiate().GetComponent<SkillHintRenderer>()!;
    }
}
