/*
 * Simulates a single particle, renders it through an offscreen host and checks the colours read
 * back. MakeOne builds a stopped system with a burst of one; a test sets the material or mesh,
 * brings the particle to an age with Simulate, then renders with Draw and picks a pixel with At.
 * The camera's background is blue, so blue means that no particle is there. Log entries are
 * collected from the start, and two tests require that there are none.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;

namespace Engine.Desktop.Tests.Rendering;

/// <summary>Draws particles without a display and checks their pixels.</summary>
public sealed class ParticlePictureTests : IDisposable
{
    private const int Size = 128;

    private readonly Runtime _runtime = new(new RuntimeOptions { Headless = false });
    private readonly Runtime.Scope _scope;
    private readonly DesktopHost _host;
    private readonly List<LogEntry> _faults = [];

    public ParticlePictureTests()
    {
        // Listens before the host and the scene are made, so that entries logged during the setup
        // are caught too.
        _runtime.Log.Received += _faults.Add;
        _scope = _runtime.Enter();
        _host = new DesktopHost(_runtime, new WindowOptions { Width = Size, Height = Size, Offscreen = true });
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.BackgroundColor) = (true, 1, new Color(0, 0, 1));
        camera.Transform.Position = new Vector3(0, 0, -5);
    }

    public void Dispose()
    {
        _host.Dispose();
        _scope.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void EveryFormIsDrawnInItsColour()
    {
        var system = MakeOne(out var renderer);
        // The forms come from the shader's own keywords, so one added there is tested here as
        // well. The empty string is the shader without a keyword.
        foreach (var form in Shader.Find("Particle").Keywords.Prepend(""))
        {
            var material = new Material("Particle");
            if (form.Length > 0)
                material.EnableKeyword(form);

            renderer.SharedMaterial = material;
            system.Simulate(0.1f);
            // Rings are empty in the middle, and paws have a gap between toes and pad.
            var (x, y) = form switch { "RING" => (112, 60), "PAW" => (64, 46), _ => (64, 60) };
            var color = At(Draw(), x, y);
            Assert.True(color.R > 180 && color.B < 90, $"{form} gave {color}.");
        }

        Assert.Empty(_faults);
    }

    [Fact]
    public void ASheetShowsTheFrameOfTheParticlesAge()
    {
        var sheet = new Texture2D(2, 2) { Filter = TextureFilter.Point };
        // Frames run from the upper left: red, green, white, black.
        sheet.SetPixel(0, 1, new Color32(255, 0, 0));
        sheet.SetPixel(1, 1, new Color32(0, 255, 0));
        sheet.SetPixel(0, 0, new Color32(255, 255, 255));
        sheet.SetPixel(1, 0, new Color32(0, 0, 0));
        var system = MakeOne(out var renderer);
        // White leaves the colours of the sheet untinted.
        system.Main.StartColor = Color.White;
        var material = new Material("Particle") { MainTexture = sheet };
        material.EnableKeyword("PICTURE");
        renderer.SharedMaterial = material;
        (system.TextureSheetAnimation.Enabled, system.TextureSheetAnimation.NumTilesX, system.TextureSheetAnimation.NumTilesY) = (true, 2, 2);

        Color32[] expected = [new(255, 0, 0), new(0, 255, 0), new(255, 255, 255), new(0, 0, 0)];
        for (var frame = 0; frame < 4; frame++)
        {
            // The ages 0.125, 0.375, 0.625 and 0.875 lie in the middle of their quarters, away
            // from the moments when the frame changes. They count from the start of the system and
            // are not added up from call to call.
            system.Simulate(0.125f + frame * 0.25f);
            Assert.Equal(expected[frame], At(Draw(), 50, 80));
        }

        Assert.Empty(_faults);
    }

    [Fact]
    public void EveryParticleOfAShadedMeshIsDrawnUnlessItHasFaded()
    {
        var system = MakeOne(out var renderer);
        (renderer.RenderMode, renderer.Mesh, renderer.SharedMaterial) = (ParticleRenderMode.Mesh, MeshShapes.Quad(), new Material("Toon"));
        // Fixed seeds make a failure repeatable.
        system.UseAutoRandomSeed = false;
        for (uint seed = 1; seed <= 12; seed++)
        {
            system.RandomSeed = seed;
            system.Simulate(0.1f);
            var color = At(Draw(), 64, 64);
            Assert.True(color.R > 100 && color.B < 90, $"Seed {seed} gave {color}.");
        }

        // A faded mesh must leave the background exactly as it was, without even a dark shape.
        system.Main.StartColor = Color.Clear;
        system.Simulate(0.1f);
        Assert.Equal(new Color32(0, 0, 255), At(Draw(), 64, 64));
    }

    private static ParticleSystem MakeOne(out ParticleSystemRenderer renderer)
    {
        var made = new SceneObject("Effect");
        renderer = made.AddComponent<ParticleSystemRenderer>();
        var system = made.AddComponent<ParticleSystem>();
        system.Stop(stopBehavior: StopBehavior.StopEmittingAndClear);
        (system.Main.StartSize, system.Main.StartColor) = (1.9f, new Color(1, 0.1f, 0));
        // The camera sees two units from edge to edge, so a particle of size 1.9 covers about 122
        // of the 128 pixels.
        system.Emission.Bursts.Add(new Burst(0, 1));
        return system;
    }

    private byte[] Draw()
    {
        _runtime.Frame(1 / 60.0);
        return _host.Device.ReadPixels(null);
    }

    private static Color32 At(byte[] picture, int x, int y)
    {
        // Counts whole pixels from the lower left; (64, 60) is at byte (60 * 128 + 64) * 4 =
        // 30,976.
        var at = (y * Size + x) * 4;
        return new Color32(picture[at], picture[at + 1], picture[at + 2]);
    }
}
