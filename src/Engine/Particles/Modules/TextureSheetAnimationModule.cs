using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Particles;

/// <summary>Shows frames of a texture, as an animation or a random frame for each particle.</summary>
public sealed partial class TextureSheetAnimationModule : ParticleModule
{
    [Field] public SheetAnimation Animation { get; set; }
    [Field] public int CycleCount { get; set; } = 1;

    /// <summary>Frames per second, in <see cref="SheetTimeMode.Fps"/>.</summary>
    [Field] public float Fps { get; set; } = 30;

    /// <summary>The frame over time, from 0 for the first frame to 1 after the last.</summary>
    [Field(Alias = "frame")] public MinMaxCurve FrameOverTime { get; set; } = new(1, AnimationCurve.Rising);
    public float FrameOverTimeMultiplier { get => FrameOverTime.Scalar; set => FrameOverTime = FrameOverTime.WithScalar(value); }
    [Field] public SheetMode Mode { get; set; }
    [Field(Alias = "columns")] public int NumTilesX { get; set; } = 1;
    [Field(Alias = "rows")] public int NumTilesY { get; set; } = 1;
    [Field] public SheetRowMode RowMode { get; set; } = SheetRowMode.Random;
    [Field] public int RowIndex { get; set; }
    [Field] public Vector2 SpeedRange { get; set; } = Vector2.UnitY;

    /// <summary>The first frame, from 0 to 1.</summary>
    [Field] public MinMaxCurve StartFrame { get; set; }
    public float StartFrameMultiplier { get => StartFrame.Scalar; set => StartFrame = StartFrame.WithScalar(value); }
    [Field] public SheetTimeMode TimeMode { get; set; }
    [Field] public List<Sprite?> Sprites { get; private set; } = [];
    public int SpriteCount => Sprites.Count;

    /// <summary>The texture that contains the sprites; null in other modes, and before the sprites are drawn.</summary>
    internal Texture? Texture => Enabled && Mode == SheetMode.Sprites && Sprites is [{ } first, ..] && first.Exists() ? first.Texture : null;

    /// <summary>Sets the frame of every particle.</summary>
    internal void Apply(ParticleBuffer particles)
    {
        var frames = Mode == SheetMode.Sprites ? Sprites.Count : Animation == SheetAnimation.SingleRow ? NumTilesX : NumTilesX * NumTilesY;
        if (frames < 1)
            return;

        for (var i = 0; i < particles.Count; i++)
        {
            var blend = particles.Draw(i, Roll.Frame);
            var time = TimeMode switch
            {
                SheetTimeMode.Speed => Math.Clamp((particles.Speed(i) - SpeedRange.X) / MathF.Max(SpeedRange.Y - SpeedRange.X, 1e-5f), 0, 1),
                SheetTimeMode.Fps => (particles.Lifetimes[i] - particles.Remaining[i]) * Fps / frames,
                _ => FrameOverTime.Evaluate(particles.Ages[i], blend) * CycleCount,
            };
            var frame = (int)((time + StartFrame.Evaluate(0, blend)) * frames);
            frame = particles.Ages[i] >= 1 ? frames - 1 : frame % frames;
            if (Mode == SheetMode.Grid && Animation == SheetAnimation.SingleRow)
                frame += NumTilesX * (RowMode == SheetRowMode.Random ? (int)(particles.Draw(i, Roll.Look) * NumTilesY) : Math.Clamp(RowIndex, 0, NumTilesY - 1));

            particles.Frames[i] = frame;
        }
    }

    /// <summary>Left, bottom, width and height of a frame in the texture, from 0 to 1.</summary>
    internal Vector4 AreaOf(int frame)
    {
        if (Mode == SheetMode.Sprites)
        {
            var sprite = Sprites.ElementAtOrDefault(frame);
            var area = sprite.Exists() ? sprite.Uv : new Rect(0, 0, 1, 1);
            return new Vector4(area.X, area.Y, area.Width, area.Height);
        }

        var size = new Vector2(1f / Math.Max(NumTilesX, 1), 1f / Math.Max(NumTilesY, 1));
        return new Vector4(frame % NumTilesX * size.X, 1 - (frame / NumTilesX + 1) * size.Y, size.X, size.Y);
    }
}

/// <summary>Whether frames come from a grid or are sprites of their own.</summary>
public enum SheetMode
{
    Grid,
    Sprites,
}

/// <summary>Whether the frames run through the whole grid or through one row.</summary>
public enum SheetAnimation
{
    WholeSheet,
    SingleRow,
}

/// <summary>The row of the grid that a particle shows.</summary>
public enum SheetRowMode
{
    Custom,
    Random,
    MeshIndex,
}

/// <summary>The value that advances the frames.</summary>
public enum SheetTimeMode
{
    Lifetime,
    Speed,
    Fps,
}
