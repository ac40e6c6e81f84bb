/*
 * Draws scenes of models, meshes, effects and render textures into an offscreen window and checks
 * the pixels read back. The constructor puts the runtime, the window and the OpenGL device
 * together by hand and adds a main camera with a blue background that looks down towards the
 * origin. A test builds its scene, calls Draw for one frame and examines the bytes with At or
 * Count, often against an earlier picture of the same scene. Draw also fails the test if anything
 * has been logged since the runtime was made.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;

namespace Engine.Desktop.Tests.Rendering;

/// <summary>Draws small pictures of the game's animals and things without a display, and checks their pixels.</summary>
public sealed class PictureTests : IDisposable
{
    private const int Width = 160;
    private const int Height = 120;

    private readonly Runtime _runtime;
    private readonly Runtime.Scope _scope;
    private readonly DesktopWindow _window;
    private readonly GlRenderDevice _device;
    private readonly List<LogEntry> _faults = [];

    public PictureTests()
    {
        ContentTypes.Include(typeof(AnimalSkeleton).Assembly);
        _runtime = new Runtime(new RuntimeOptions { ContentFolder = FindContent(), Headless = false });
        _runtime.Log.Received += _faults.Add;
        _scope = _runtime.Enter();
        _window = new DesktopWindow(new WindowOptions { Width = Width, Height = Height, Offscreen = true });
        _window.RefreshScreen(_runtime);
        // The device finds its OpenGL functions through the window class, so the window, and with
        // it the context, has to exist first.
        _device = new GlRenderDevice(DesktopWindow.FindFunction);
        _runtime.Set<IRenderDevice>(_device);

        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.BackgroundColor = new Color(0, 0, 1);
        camera.FieldOfView = 22;
        camera.Transform.Position = new Vector3(0, 3, -5);
        camera.Transform.LookAt(new Vector3(0, 0.7f, 0));
    }

    /// <summary>
    /// The window goes last, because the device that the runtime uses depends on the window's
    /// OpenGL context.
    /// </summary>
    public void Dispose()
    {
        _scope.Dispose();
        _runtime.Dispose();
        _window.Dispose();
    }

    [Theory]
    [InlineData(GraphicsQuality.Low)]
    [InlineData(GraphicsQuality.Medium)]
    [InlineData(GraphicsQuality.High)]
    public void AnAnimalStandsOnTheGroundAndThrowsAShadow(GraphicsQuality quality)
    {
        _runtime.Get<RenderSystem>().Settings.Quality = quality;
        AddGround();
        // The empty lawn is the reference for the shadow: a pixel counts only if its green has
        // dropped by more than 30 from this picture.
        var bare = Draw();
        var lion = Runtime.Current.Get<AssetDatabase>().Load<Model>("Lion")!.Create();
        // Half a turn points the face, which is checked below, towards the camera at z = -5.
        lion.Transform.Rotation = Rotation.Yaw(180);
        var picture = Draw();

        // The grass is green, and fills all of the picture that the animal does not cover.
        var corner = At(picture, 8, 8);
        Assert.True(corner.G > corner.R && corner.G > corner.B && corner.G > 120);
        var face = At(picture, Width / 2, Height * 2 / 3);
        Assert.True(face.R > 150 && face.R > face.B + 60, $"The face is {face}.");

        var darker = 0;
        for (var i = 0; i < picture.Length; i += 4)
        {
            // A shadow keeps the grass's hue.
            if (picture[i + 1] < bare[i + 1] - 30 && picture[i + 1] > picture[i] && picture[i + 1] > picture[i + 2])
                darker++;
        }

        // Low quality is expected to throw no real shadow, and the limit of 60 leaves room for
        // stray pixels. The other levels must darken more than 150 of the 19,200 pixels.
        Assert.True(quality == GraphicsQuality.Low ? darker < 60 : darker > 150, $"{darker} pixels lie in shadow.");
    }

    [Fact]
    public void ALimbMovesWithItsBone()
    {
        var frog = Runtime.Current.Get<AssetDatabase>().Load<Model>("Frog")!.Create();
        var before = Draw();
        frog.Transform.FindDeep("UpperArmR")!.LocalRotation = Rotation.FromEuler(0, 0, 110);
        var after = Draw();
        // The raised hand covers pixels to the upper right that were free before.
        Assert.True(Covered(after) > Covered(before) + 20);

        // Counts what is not background in the upper half, from column 100 to the right edge. This
        // works because the test adds no ground, which would count as covered too.
        static int Covered(byte[] picture)
        {
            var count = 0;
            for (var y = Height / 2; y < Height; y++)
                for (var x = Width * 5 / 8; x < Width; x++)
                    count += At(picture, x, y).B < 200 ? 1 : 0;
            return count;
        }
    }

    [Fact]
    public void OwnValuesComeBeforeTheMaterialsAndThoseBeforeGlobalOnes()
    {
        // The shader paints nothing but _Tint and does not declare it as a property, so no default
        // of its own comes between the three sources that are compared.
        _runtime.Get<ShaderLibrary>().Add("Test", """
            #property _Color 1 1 1 1
            #pass Forward cull=none
            #vertex
            void main() { gl_Position = _ViewProjection * vec4(ToWorld(inPosition, 1.0), 1.0); }
            #fragment
            uniform vec4 _Tint;
            out vec4 outColor;
            void main() { outColor = _Tint; }
            """);
        var renderer = new SceneObject("Wall").AddComponent<MeshRenderer>();
        renderer.Mesh = MeshShapes.Quad();
        // Large enough to cover the middle pixel that is checked.
        renderer.Transform.LocalScale = new Vector3(9);
        renderer.SharedMaterials = [new Material("Test")];

        _runtime.Get<RenderSystem>().Globals.SetColor("_Tint", new Color(1, 0, 0));
        Assert.Equal(new Color32(255, 0, 0), At(Draw(), 80, 60));
        renderer.SharedMaterial!.SetColor("_Tint", new Color(0, 1, 0));
        Assert.Equal(new Color32(0, 255, 0), At(Draw(), 80, 60));
        var block = new MaterialPropertyBlock();
        block.SetColor("_Tint", new Color(1, 1, 0));
        renderer.SetPropertyBlock(block);
        Assert.Equal(new Color32(255, 255, 0), At(Draw(), 80, 60));
        // Without the block the material's green has to return, so the block must not have
        // overwritten the material.
        renderer.SetPropertyBlock(null);
        Assert.Equal(new Color32(0, 255, 0), At(Draw(), 80, 60));
    }

    [Fact]
    public void ATextureShowsWhatACameraDrewIntoItTheRightWayUp()
    {
        var texture = new RenderTexture(64, 64);
        var other = new SceneObject("Other").AddComponent<Camera>();
        // A single frame is drawn, so the texture has to be filled before the main camera shows
        // it; the lower depth puts this camera first.
        other.Depth = -1;
        other.TargetTexture = texture;
        other.BackgroundColor = Color.Black;
        // Far off to the side, so that the main camera sees the mark only by way of the texture.
        other.Transform.Position = new Vector3(100, 0, -5);
        var mark = new SceneObject("Mark").AddComponent<MeshRenderer>();
        mark.Mesh = MeshShapes.Quad();
        mark.SharedMaterials = [new Material("Unlit") { Color = new Color(1, 0, 0) }];
        // The mark is in the upper left quarter of the other camera's picture.
        mark.Transform.Position = new Vector3(98.5f, 1.5f, 0);
        mark.Transform.LocalScale = new Vector3(2);

        var wall = new SceneObject("Wall").AddComponent<MeshRenderer>();
        wall.Mesh = MeshShapes.Quad();
        wall.Transform.Position = new Vector3(0, 0.7f, 0);
        wall.Transform.LocalScale = new Vector3(2);
        wall.SharedMaterials = [new Material("Unlit") { MainTexture = texture }];

        var picture = Draw();
        // The three points lie 28 pixels beside and 26 above or below the middle. Just the upper
        // left one may be red; a picture flipped either way would move the red to one of the
        // others.
        Assert.True(At(picture, 52, 86).R > 200);
        Assert.True(At(picture, 108, 86).R < 50);
        Assert.True(At(picture, 52, 34).R < 50);
    }

    [Fact]
    public void AFinishedPictureStaysWhenItsSamplesAreFreed()
    {
        var texture = new RenderTexture(64, 64) { AntiAliasing = 4 };
        var camera = new SceneObject("Other").AddComponent<Camera>();
        camera.TargetTexture = texture;
        camera.BackgroundColor = new Color(1, 0, 0);
        camera.Transform.Position = new Vector3(100, 0, 0);
        // Renders at once, outside of a frame, so that the picture is there before the texture is
        // declared finished.
        camera.Render();
        texture.IsFinished = true;
        // With its camera gone nothing can draw the texture again. The frame that follows gives
        // the renderer the chance to free the samples, and the red must outlast that.
        camera.SceneObject.DestroyNow();
        Draw();

        // Reads four bytes as one colour; the first is the pixel at the lower left.
        Assert.Equal(new Color32(255, 0, 0), MemoryMarshal.Cast<byte, Color32>(_device.ReadPixels(texture))[0]);
    }

    [Fact]
    public void AFinishedTextureIsShownWithoutItsPixels()
    {
        var texture = Texture2D.FromColor(new Color32(255, 0, 0));
        texture.IsFinished = true;
        var wall = new SceneObject("Wall").AddComponent<MeshRenderer>();
        wall.Mesh = MeshShapes.Quad();
        wall.Transform.Position = new Vector3(0, 0.7f, 0);
        wall.Transform.LocalScale = new Vector3(2);
        wall.SharedMaterials = [new Material("Unlit") { MainTexture = texture }];
        // The first frame brings the texture to the device and drops its pixels from memory. The
        // second must look the same from the device's copy alone.
        var before = Draw();

        Assert.Equal(0, texture.Pixels.Length);
        Assert.Equal(before, Draw());
        Assert.True(At(before, 80, 60).R > 200);
    }

    [Fact]
    public void ATextureThatGrowsKeepsWhatItShowed()
    {
        var atlas = new Texture2D(2, 1) { IsAtlas = true, Filter = TextureFilter.Point };
        var wall = new SceneObject("Wall").AddComponent<MeshRenderer>();
        wall.Mesh = MeshShapes.Quad();
        wall.Transform.Position = new Vector3(0, 0.7f, 0);
        wall.Transform.LocalScale = new Vector3(2);
        wall.SharedMaterials = [new Material("Unlit") { MainTexture = atlas }];
        atlas.SetPixels(0, 0, 2, 1, [255, 0, 0, 255, 255, 0, 0, 255]);
        // Puts the small texture on the device first, so that growing has to carry over what is
        // already there.
        Draw();

        atlas.Grow(2);
        // Only the new upper row is written. The red below it must come from before the texture
        // grew.
        atlas.SetPixels(0, 1, 2, 1, [0, 255, 0, 255, 0, 255, 0, 255]);
        var picture = Draw();

        var (lower, upper) = (At(picture, Width / 2, Height / 2 - 15), At(picture, Width / 2, Height / 2 + 15));
        Assert.True(lower is { R: > 200, G: < 50 } && upper is { G: > 200, R: < 50 }, $"It is {upper} above {lower}.");
    }

    [Fact]
    public void CommandsRunBetweenOpaqueAndTransparentThings()
    {
        // Inverts its source over the whole target, as the positions go to clip space untouched.
        // The second pass gives black, so running a pass other than the requested one would show
        // at once.
        _runtime.Get<ShaderLibrary>().Add("Invert", """
            #property _MainTex 1 1 1 1
            #pass Forward cull=none depth=always write=off
            #pass Wrong cull=none depth=always write=off define=WRONG
            #vertex
            out vec2 vUv;
            void main() { vUv = inUv; gl_Position = vec4(inPosition.xy, 0.0, 1.0); }
            #fragment
            in vec2 vUv;
            uniform sampler2D _MainTex;
            out vec4 outColor;
            void main() {
                outColor = vec4(1.0 - texture(_MainTex, vUv).rgb, 1.0);
            #ifdef WRONG
                outColor = vec4(0.0);
            #endif
            }
            """);
        var half = new RenderTexture(Width / 2, Height / 2);
        var commands = new CommandList();
        // Null is the camera's own picture, as the source here and as the target in the next
        // command. The inverted picture takes a detour through a texture of half the size.
        commands.Blit(null, half, new Material("Invert"), pass: 0);
        commands.Blit(half, null, new Material("Copy"));
        _runtime.Get<RenderSystem>().MainCamera!.CommandsBeforeTransparent.Add(commands);
        var glass = new SceneObject("Glass").AddComponent<MeshRenderer>();
        glass.Mesh = MeshShapes.Quad();
        glass.Transform.Position = new Vector3(0, 0.7f, 0);
        glass.SharedMaterials = [new Material("Unlit") { Color = new Color(1, 0, 0) }];

        var picture = Draw();
        // Yellow is the inverted blue, so the commands reached the background. The glass keeps its
        // red because it is drawn after them; drawn before, it would have turned to cyan.
        Assert.Equal(new Color32(255, 255, 0), At(picture, 5, 5));
        Assert.Equal(new Color32(255, 0, 0), At(picture, 80, 60));
    }

    [Fact]
    public void ABlurredCopyIsThereForOtherShaders()
    {
        var source = new Texture2D(64, 64);
        for (var i = 0; i < 64 * 64; i++)
            source.SetPixel(i % 64, i / 64, i % 64 < 32 ? new Color32(0, 0, 0) : new Color32(255, 255, 255));
        var blurred = new RenderTexture(64, 64, depthBits: 0);
        var halfWay = new RenderTexture(64, 64, depthBits: 0);
        var blur = new Material("Hidden/BlurCamera");
        var commands = new CommandList();
        // Four texels sideways. The second pass gets no offset, so it samples in place and the
        // blur stays horizontal.
        commands.SetGlobalVector("_Offsets", new Vector4(4 / 64f, 0, 0, 0));
        commands.Blit(source, halfWay, blur);
        commands.SetGlobalVector("_Offsets", default);
        commands.Blit(halfWay, blurred, blur);
        commands.SetGlobalTexture("_BackgroundBlurTex", blurred);
        _runtime.Get<RenderSystem>().MainCamera!.CommandsBeforeTransparent.Add(commands);
        Draw();

        var pixels = _device.ReadPixels(blurred);
        Assert.Same(blurred, _runtime.Get<RenderSystem>().Globals.GetTexture("_BackgroundBlurTex"));
        // All four points lie in row 32, and the source changes from black to white at column 32.
        // Columns 4 and 60 are too far away to be touched, while 26 and 38, six to either side,
        // must be mixed and yet lean to their own side.
        Assert.Equal(0, pixels[(32 * 64 + 4) * 4]);
        Assert.InRange(pixels[(32 * 64 + 26) * 4], 20, 110);
        Assert.InRange(pixels[(32 * 64 + 38) * 4], 145, 235);
        Assert.Equal(255, pixels[(32 * 64 + 60) * 4]);
    }

    [Fact]
    public void AnAnimalBehindAWallShowsItsXRayColour()
    {
        var lion = Runtime.Current.Get<AssetDatabase>().Load<Model>("Lion")!.Create();
        var wall = new SceneObject("Wall").AddComponent<MeshRenderer>();
        wall.Mesh = MeshShapes.Quad();
        // Stands between the camera and the lion and is large enough to hide it.
        wall.Transform.Position = new Vector3(0, 1, -2);
        wall.Transform.LocalScale = new Vector3(6);
        wall.SharedMaterials = [new Material("Toon") { Color = new Color(0.2f, 0.2f, 0.2f) }];
        var hidden = Draw();
        var material = lion.GetComponent<Renderer>()!.Material!;
        material.SetColor("_XRayColor", new Color(1, 0, 0));
        var shown = Draw();
        // With this pass off the picture must equal the one from before the colour was set, so the
        // X-ray look comes from the pass "Always" alone.
        material.SetShaderPassEnabled("Always", false);

        Assert.Equal(new Color32(255, 0, 0), At(shown, Width / 2, Height / 2));
        Assert.NotEqual(shown, hidden);
        Assert.Equal(hidden, Draw());

        // Without the wall the lion looks as always: no part of its body shines through another.
        wall.Enabled = false;
        var open = Draw();
        material.SetShaderPassEnabled("Always", true);
        Assert.Equal(open, Draw());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARenderersOwnValuesReachItsSecondMaterial(bool fillsAround)
    {
        var disc = AddMark();
        // The second material's own colour is clear, so red can only come from the _FillColor in
        // the property block.
        disc.SharedMaterials = [new Material("Unlit") { Color = new Color(0, 1, 0) }, new Material("Hint") { Color = Color.Clear }];
        var values = new MaterialPropertyBlock();
        values.SetColor("_FillColor", new Color(1, 0, 0));
        var counts = new List<int>();
        foreach (var part in new[] { 0, 0.25f, 0.5f })
        {
            // X is the filled share. Y picks the way: 0 grows from the middle outwards, 1 runs
            // around the disc.
            values.SetVector("_Fill", new Vector4(part, fillsAround ? 1 : 0, 0, 0));
            disc.SetPropertyBlock(values);
            counts.Add(Count(Draw(), new Color32(255, 0, 0)));
        }

        // Half the radius covers four times the area of a quarter of it; half a turn covers twice the area of a quarter turn.
        Assert.Equal(0, counts[0]);
        // The limits are wide around the ideal 2 and 4, since the disc covers few pixels and only
        // pure red ones count.
        Assert.InRange(counts[2] / (float)counts[1], fillsAround ? 1.8f : 3.2f, fillsAround ? 2.8f : 4.8f);
    }

    [Fact]
    public void EverythingBurnsOutsideOfTheSafeCircle()
    {
        AddGround();
        var green = Draw();
        var globals = _runtime.Get<RenderSystem>().Globals;
        // The circle has its middle at x = -20 and a radius of 20, so its edge crosses x = 0 in
        // the middle of the picture: safe on the left, burning on the right. Until the
        // transparency is set it must change nothing.
        globals.SetVector("_RedZoneData", new Vector4(-20, 0, 0, 20));
        Assert.Equal(green, Draw());

        globals.SetFloat("_RedZoneTransparency", 1);
        var burning = Draw();
        Assert.True(At(burning, 20, 40) is var safe && safe.G > safe.R, $"It is {safe}.");
        Assert.True(At(burning, 150, 40) is var hot && hot.R > hot.G + 60 && hot.R > hot.B + 60, $"It is {hot}.");
    }

    [Fact]
    public void AMarkShowsThroughWhatStandsInFrontInAColourOfItsOwn()
    {
        var mark = AddMark();
        mark.SharedMaterials = [new Material("Hint") { Color = new Color(1, 0, 0) }];
        // X = 1 fills the whole disc, so that it is red wherever nothing hides it.
        mark.SharedMaterial!.SetVector("_Fill", Vector4.UnitX);
        mark.SharedMaterial.SetColor("_FillColor", new Color(1, 0, 0));
        var wall = new SceneObject("Wall").AddComponent<MeshRenderer>();
        wall.Mesh = MeshShapes.Quad();
        wall.Transform.Position = new Vector3(0, 1, -2);
        wall.Transform.LocalScale = new Vector3(6);
        wall.SharedMaterials = [new Material("Toon")];
        // Without a see-through colour the wall hides the mark completely.
        Assert.Equal(0, Count(Draw(), new Color32(255, 0, 0)));

        mark.SharedMaterial!.SetColor("_SeethroughColor", new Color(0, 1, 0));
        Assert.True(Count(Draw(), new Color32(0, 255, 0)) > 500);
        wall.Enabled = false;
        var open = Draw();
        // In the open only the mark's own red may show; the other colour is for the covered parts
        // alone.
        Assert.Equal(0, Count(open, new Color32(0, 255, 0)));
        Assert.True(Count(open, new Color32(255, 0, 0)) > 500);
    }

    [Fact]
    public void AnEffectEndsWhereItsReachEnds()
    {
        var fire = new SceneObject("Fire").AddComponent<MeshRenderer>();
        fire.Mesh = MeshShapes.Ground(2, 2);
        fire.SharedMaterials = [new Material("Particle") { Color = new Color(1, 0, 0) }];
        var everywhere = Draw();

        // The nearest wall is to the right, which is the left side of the texture.
        var reach = new Texture2D(2, 1, TextureFormat.Single8);
        (reach.Pixels[0], reach.Pixels[1]) = (60, 255);
        // The first pixel, 60 of 255, is the near wall, and the second, at 255, leaves the effect
        // its full reach.
        var values = new MaterialPropertyBlock();
        values.SetTexture("_OcclusionTexture", reach);
        values.SetVector("_OcclusionMetadata", new Vector4(0, 0, 1, 0));
        fire.SetPropertyBlock(values);
        var stopped = Draw();
        var (left, right) = (Width / 2 - 28, Width / 2 + 28);
        // Finds the lowest row in which the left point is covered and goes 8 rows further up, to
        // be well within the effect. The next line makes sure that both points were covered before
        // the reach was set.
        var row = Enumerable.Range(0, Height).First(y => At(everywhere, left, y).B < 50) + 8;
        Assert.True(At(everywhere, left, row).B < 50 && At(everywhere, right, row).B < 50);
        Assert.Equal((At(everywhere, left, row), new Color32(0, 0, 255)), (At(stopped, left, row), At(stopped, right, row)));
    }

    [Fact]
    public void AnEffectStandsOnTopOfWhatTheMapSaysIsHigh()
    {
        var spark = new SceneObject("Spark").AddComponent<MeshRenderer>();
        spark.Mesh = MeshShapes.Quad();
        spark.Transform.Position = new Vector3(0.5f, 0, 0);
        spark.SharedMaterials = [new Material("Particle") { Color = new Color(1, 0, 0) }];
        var low = Middle(Draw());
        var map = new Texture2D(2, 1, TextureFormat.Single8) { Filter = TextureFilter.Point };
        // Raises just the right half of the map. The spark at x = 0.5 stands on it and must climb
        // by 30 to 70 pixels, while at x = -0.5 it has to stay where it was.
        map.Pixels[1] = 255;
        var values = new MaterialPropertyBlock();
        values.SetTexture("_VerticalDisplacementMap", map);
        values.SetVector("_VerticalDisplacementParameters", new Vector4(0.25f, 1, 0, 0));
        spark.SetPropertyBlock(values);
        Assert.InRange(Middle(Draw()) - low, 30, 70);

        spark.Transform.Position = new Vector3(-0.5f, 0, 0);
        Assert.Equal(low, Middle(Draw()), 1f);

        // The mean row of the red pixels. Average throws when there are none, so a spark that has
        // vanished fails the test as well.
        static float Middle(byte[] picture) =>
            (float)Enumerable.Range(0, Width * Height).Where(i => At(picture, i % Width, i / Width) is { R: > 150, B: < 60 }).Average(static i => i / Width);
    }

    [Fact]
    public void OutlinesNeedTheirLevelOfDetail()
    {
        Runtime.Current.Get<AssetDatabase>().Load<Model>("Lion")!.Create();
        var settings = _runtime.Get<RenderSystem>().Settings;
        var outlined = Draw();
        // One below the level that the outlines need. Back at 200, the picture must be the same as
        // at first.
        settings.MaximumShaderDetail = 199;
        var plain = Draw();
        settings.MaximumShaderDetail = 200;
        Assert.NotEqual(outlined, plain);
        Assert.Equal(outlined, Draw());
    }

    [Fact]
    public void APictureMadeBetweenFramesLeavesTheFrameAlone()
    {
        var camera = _runtime.Get<RenderSystem>().MainCamera!;
        Runtime.Current.Get<AssetDatabase>().Load<Model>("Lion")!.Create();
        // Renders outside of a frame. The frame after it must give the same picture, neither
        // doubled nor missing anything.
        camera.Render();
        var between = _device.ReadPixels(null);
        var frame = Draw();
        // Between 4800 and 17,280 of the 19,200 pixels must be background, so that two empty
        // pictures cannot pass as equal.
        Assert.InRange(Count(frame, new Color32(0, 0, 255)), Width * Height / 4, Width * Height * 9 / 10);
        Assert.Equal(between, frame);
    }

    [Fact]
    public void WhatSomethingCoversIsOnlyMadeReady()
    {
        var rendering = _runtime.Get<RenderSystem>();
        var open = Draw();
        var cover = AddCover(depth: 10);
        Runtime.Current.Get<AssetDatabase>().Load<Model>("Lion")!.Create();

        // Each new mesh or material may need a frame of its own to prepare.
        var frames = 0;
        var covered = Draw();
        // Goes on until everything is prepared, but for 30 frames at most, and keeps the last
        // picture.
        for (; !rendering.IsPrepared && frames < 30; frames++)
            covered = Draw();

        Assert.InRange(frames, 0, 29);
        // The lion is in the scene by now, but behind the cover the picture may differ from the
        // empty one in a single pixel at most.
        Assert.InRange(Enumerable.Range(0, Width * Height).Count(i => At(open, i % Width, i / Width) != At(covered, i % Width, i / Width)), 0, 1);

        cover.CoversScreen = false;
        var shown = Draw();
        Assert.NotEqual(open, shown);

        // A command that reads the picture needs it, even if the cover hides it from the player.
        cover.CoversScreen = true;
        // The new background must not show yet: what lies under the cover is not drawn, so the
        // previous picture remains.
        rendering.MainCamera!.BackgroundColor = Color.Black;
        Assert.Equal(shown, Draw());
        var copy = new CommandList();
        copy.Blit(null, new RenderTexture(Width, Height, depthBits: 0), new Material("Copy"));
        rendering.MainCamera.CommandsAfterPicture.Add(copy);
        // The copy command makes the camera draw again in spite of the cover, and the black
        // background appears.
        Assert.Equal(new Color32(0, 0, 0), At(Draw(), 5, 5));
    }

    [Fact]
    public void ALoadingScreenIsDrawnSeldomUnlessSomethingLiesOnIt()
    {
        var loading = AddCover(depth: 10);
        loading.IsPatient = true;
        // On its own, the patient cover must leave out the drawing in at least one of the hundred
        // frames. A second cover above it, or an end to the covering, requires a new picture in
        // all of them.
        Assert.Contains(false, ShowFrames());
        var popup = AddCover(depth: 20);
        Assert.DoesNotContain(false, ShowFrames());
        popup.SceneObject.Destroy();
        loading.CoversScreen = false;
        // Lets a frame pass before the next count, so that the popup's destruction and the changed
        // cover have taken effect.
        _runtime.Frame(0.01);
        Assert.DoesNotContain(false, ShowFrames());

        bool[] ShowFrames() => [.. Enumerable.Range(0, 100).Select(_ =>
        {
            // Taken back before each frame, so that a true afterwards stems from that frame.
            _device.HasNewPicture = false;
            _runtime.Frame(0.01);
            return _device.HasNewPicture;
        })];
    }

    /// <summary>
    /// A camera that clears nothing and sees no layer, so that it affects the picture only through
    /// CoversScreen and its depth.
    /// </summary>
    private static Camera AddCover(float depth)
    {
        var cover = new SceneObject("Cover").AddComponent<Camera>();
        (cover.Depth, cover.Clear, cover.CullingMask, cover.CoversScreen) = (depth, CameraClear.Nothing, 0, true);
        return cover;
    }

    [Fact]
    public void PicturesWithClearPartsKeepTheirColoursHoweverSmallTheyAre()
    {
        var atlas = new Texture2D(256, 256) { Filter = TextureFilter.Trilinear, IsCutOut = true };
        var wall = new SceneObject("Wall").AddComponent<MeshRenderer>();
        wall.Mesh = MeshShapes.Quad();
        wall.Transform.Position = new Vector3(0, 0.7f, 0);
        // Shrinks the 256 pixel atlas to a small patch, so that many of its pixels fall into one
        // on the screen.
        wall.Transform.LocalScale = new Vector3(0.4f);
        wall.SharedMaterials = [new Material("Unlit") { MainTexture = atlas }];
        _runtime.Get<RenderSystem>().MainCamera!.BackgroundColor = Color.White;

        // The second picture is added after the first one is already on the graphics card.
        Add(0, new Color32(255, 0, 0));
        Draw();
        // Only the right half is new, and the smaller versions of the atlas must take it in as
        // well.
        Add(128, new Color32(0, 255, 0));
        var picture = Draw();
        var (left, right) = (At(picture, Width / 2 - 6, Height / 2), At(picture, Width / 2 + 6, Height / 2));
        // Half of the pixels are clear, so the white background mixes in: red stays at 255 while
        // green and blue sink by the same amount. If the black stored in the clear pixels took
        // part, red would fall below 255.
        Assert.True(left is { R: 255, B: < 160 } && left.G == left.B, $"It is {left}.");
        Assert.True(right is { G: 255, B: < 160 } && right.R == right.B, $"It is {right}.");

        // Every other pixel is transparent.
        void Add(int x, Color32 color)
        {
            // Adding the row number i / 128 shifts the pattern by one in each row, which makes a
            // chequerboard.
            var pixels = Enumerable.Range(0, 128 * 256).SelectMany(i => (i + i / 128) % 2 == 0 ? new byte[] { color.R, color.G, color.B, 255 } : new byte[4]).ToArray();
            atlas.SetPixels(x, 0, 128, 256, pixels);
        }
    }

    [Fact]
    public void TextAndSpritesStandInTheWorld()
    {
        // No DesktopHost is made in this class, so the canvas support is installed by hand before
        // the text is created.
        DesktopCanvas.Install(_runtime);
        var text = new SceneObject("Text").AddComponent<TextMesh>();
        text.Transform.Position = new Vector3(-0.6f, 0.7f, 0);
        text.Text = "田";
        text.Color = new Color(1, 0, 0);
        var picture = new SceneObject("Picture").AddComponent<SpriteRenderer>();
        picture.Transform.Position = new Vector3(0.6f, 0.7f, 0);
        picture.Sprite = Sprite.Of(Texture2D.FromColor(new Color32(0, 255, 0)));
        var drawn = Draw();
        // Only pure colours count, so softened edges are left out. The ranges show that both are
        // there at a sensible size without fixing the letter's form.
        Assert.InRange(Count(drawn, new Color32(255, 0, 0)), 150, 1500);
        Assert.InRange(Count(drawn, new Color32(0, 255, 0)), 1000, 4500);

        // A wall before the text and the sprite hides them.
        var wall = new SceneObject("Wall").AddComponent<MeshRenderer>();
        wall.Mesh = MeshShapes.Quad();
        wall.Transform.Position = new Vector3(0, 1, -1);
        wall.Transform.LocalScale = new Vector3(6);
        wall.SharedMaterials = [new Material("Toon")];
        drawn = Draw();
        Assert.Equal(0, Count(drawn, new Color32(255, 0, 0)) + Count(drawn, new Color32(0, 255, 0)));
    }

    /// <summary>Adds a disc whose vertices hold their distances from its edge and its middle.</summary>
    private static MeshRenderer AddMark()
    {
        var disc = new SceneObject("Mark").AddComponent<MeshRenderer>();
        disc.Mesh = MeshShapes.Sector();
        // Writes into the mesh's own vertices. X arrives as the distance from the middle and is
        // read before it is replaced: 0.25 becomes (0.75, 1, 0.25, 2).
        foreach (ref var corner in disc.Mesh.Vertices)
            corner.Uv2 = new Vector4(1 - corner.Uv2.X, 1, corner.Uv2.X, 2);

        return disc;
    }

    /// <summary>
    /// Counts exact matches only; shaded or blended pixels do not count.
    /// </summary>
    private static int Count(byte[] picture, Color32 color) =>
        Enumerable.Range(0, Width * Height).Count(i => At(picture, i % Width, i / Width) == color);

    private void AddGround()
    {
        var ground = new SceneObject("Ground").AddComponent<MeshRenderer>();
        ground.Mesh = MeshShapes.Ground(40, 40);
        ground.SharedMaterials = [new Material("Ground")];
    }

    private byte[] Draw()
    {
        _runtime.Frame(1 / 60.0);
        // Comes before the pixels are read, so that a logged problem is reported as such and not
        // as a wrong colour.
        Assert.Empty(_faults);
        return _device.ReadPixels(null);
    }

    private static Color32 At(byte[] picture, int x, int y)
    {
        // Pixels count from the lower left with four bytes each; (80, 60) is at (60 * 160 + 80) *
        // 4 = 38,720.
        var at = (y * Width + x) * 4;
        return new Color32(picture[at], picture[at + 1], picture[at + 2]);
    }

    /// <summary>
    /// Climbs from the folder of the running tests until one holds content/shaders, so the depth of
    /// the output folder does not matter. Asking for the shaders passes over a content folder
    /// without them. Above the root there is no parent, and the search ends with an exception.
    /// </summary>
    private static string FindContent()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(folder.FullName, "content", "shaders")))
            folder = folder.Parent ?? throw new DirectoryNotFoundException("No content folder above the tests.");

        return Path.Combine(folder.FullName, "content");
    }
}
