/*
 * Stages a particle effect beside a lion and replays it again and again, or captures eight moments
 * of a run in one picture. Show builds the scene and calls Prepare, which works out how long a run
 * lasts and whether the effect has to travel. Update then keeps the clock of the run, and both the
 * restart and the moments in Save depend on that clock, so Save has to run frames for time to
 * pass.
 */
using System.Numerics;
using Engine.Desktop;
using Engine.Particles;
using Engine.Rendering;
using Engine.Sculpting;

namespace Thicket.Views;

/// <summary>Repeats an effect on the ground beside an animal, or shows its moments in a sheet.</summary>
[View]
internal sealed partial class EffectSheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const int Columns = 4;
    private const int Rows = 2;

    /// <summary>Speed in units per second, for effects that are only visible while they move.</summary>
    private const float Speed = 6;

    /// <summary>Enough time for several shots.</summary>
    private const float SecondsOfRig = 6;

    private SceneObject _template = null!;
    private SceneObject? _effect;
    private float _length;
    /// <summary>
    /// Seconds since the last restart. Update advances it, Restart sets it back to 0.
    /// </summary>
    private float _played;
    private bool _moves;

    public static bool Show(string name)
    {
        if (Assets.Load<SceneObject>(name) is not { } template || !template.GetComponentInChildren<ParticleSystem>(includeInactive: true).Exists())
            return false;

        var ground = new SceneObject("Ground").AddComponent<MeshRenderer>();
        ground.Mesh = MeshShapes.Ground(80, 80);
        ground.SharedMaterials = [new Material("Ground")];
        var animal = Assets.Load<Model>("Lion")!.Create().Transform;
        animal.Position = new Vector3(-1.9f, 0, 0.9f);
        animal.Rotation = Rotation.Yaw(160);
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.FieldOfView = 30;
        camera.Transform.Rotation = Rotation.FromEuler(40, 0, 0);
        // Steps back along the view, so that the point 0.9 above the origin stays in the middle.
        // The rotation has to be set first, because Forward depends on it.
        camera.Transform.Position = new Vector3(0, 0.9f, 0) - camera.Transform.Forward * 9.5f;

        new SceneObject("Effect").AddComponent<EffectSheet>().Prepare(template);
        return true;
    }

    /// <summary>Plays the effect once and writes pictures of its moments side by side.</summary>
    public void Save(IRenderDevice device, string file)
    {
        var cell = new RenderTexture(480, 360);
        Camera.Main!.TargetTexture = cell;
        var sheet = new byte[cell.Width * cell.Height * 4 * Columns * Rows];
        var moments = Columns * Rows;
        for (var moment = 0; moment < moments; moment++)
        {
            // The early moments lie closer together, because most effects change fastest at the start.
            var until = _length * MathF.Pow((moment + 0.6f) / moments, 1.4f);
            // Each frame runs Update, which advances the clock. The last moment lies at 93 % of
            // the length, as (7.6 / 8)^1.4 is about 0.93, so no restart interrupts the series.
            while (_played < until)
                Runtime.Current.Frame(1 / 60.0);

            var picture = device.ReadPixels(cell);
            // Pixel rows begin at the bottom, so the first moments go to the upper row: moment 0
            // to column 0, row 1, and moment 5 to column 1, row 0.
            var (column, row) = (moment % Columns, Rows - 1 - moment / Columns);
            for (var y = 0; y < cell.Height; y++)
                picture.AsSpan(y * cell.Width * 4, cell.Width * 4).CopyTo(sheet.AsSpan((((row * cell.Height) + y) * Columns + column) * cell.Width * 4));
        }

        Screenshot.Save(sheet, cell.Width * Columns, cell.Height * Rows, file);
    }

    protected override void Update()
    {
        _played += Runtime.Current.Time.Delta;
        // The first update finds no effect and starts one. Later ones wait 0.4 seconds beyond the
        // length.
        if (!_effect.Exists() || _played > _length + 0.4f)
            Restart();
        // Crosses the middle after half a second: x is -3 at the start and 3 after one second. The
        // height stays as it is.
        if (_moves)
            _effect!.Transform.Position = new Vector3(_played * Speed - 3, _effect.Transform.Position.Y, 0);
    }

    private void Prepare(SceneObject template)
    {
        _template = template;
        if (template.GetComponentInChildren<VFXArenaCaster>().Exists() || template.GetComponentInChildren<VFXGunTester>().Exists())
        {
            _length = SecondsOfRig;
            return;
        }

        foreach (var system in template.GetComponentsInChildren<ParticleSystem>(includeInactive: true))
        {
            // The system that ends last decides: 1 second after a delay of 0.5 outlasts 1.2
            // seconds without delay.
            _length = MathF.Max(_length, system.Main.Duration + system.Main.StartDelay.Scalar);
            _moves |= system.Emission.RateOverDistance.Scalar > 0;
        }
    }

    private void Restart()
    {
        if (_effect.Exists())
            _effect.Destroy();

        _played = 0;
        _effect = _template.Instantiate();
    }
}
