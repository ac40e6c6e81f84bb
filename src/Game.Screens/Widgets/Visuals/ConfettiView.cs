using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Confetti that shoots up from both lower corners and flutters down once: <c>&lt;ConfettiView anchor="fill" raycastTarget="false"/&gt;</c>.</summary>
[Widget]
public sealed partial class ConfettiView : Graphic
{
    private const int Pieces = 130;

    /// <summary>Air resistance: the share of its speed that a piece loses per second, as an exponent.</summary>
    private const float AirResistance = 1.9f;

    /// <summary>Seconds after which the slowest piece is out of sight.</summary>
    private const float Seconds = 9;

    private static readonly Color[] Colors = [new(1, 0.86f, 0.24f), new(1, 0.36f, 0.43f), new(0.36f, 0.8f, 1), new(0.5f, 0.9f, 0.36f), new(0.78f, 0.5f, 1), new(1, 0.63f, 0.22f)];
    private static readonly Vector2 Size = new(30, 19);

    /// <summary>The delay in seconds after the element appears.</summary>
    [Field] private float _delay;

    private float _time;

    protected override void OnEnable()
    {
        base.OnEnable();
        _time = -_delay;
    }

    protected override void Update()
    {
        if (_time > Seconds)
            return;

        _time += Runtime.Current.Time.UnscaledDelta;
        SetMeshDirty();
    }

    protected override void Build(QuadMesh mesh)
    {
        if (_time is <= 0 or > Seconds)
            return;

        // The positions are calculated from the time. A fixed seed gives the same pieces in each frame.
        var random = new RandomSource(20);
        var corner = RectTransform.Size / 2;
        for (var i = 0; i < Pieces; i++)
        {
            var side = i % 2 * 2 - 1;
            var speed = new Vector2(-side * Between(100, 1900), Between(1300, 3000));
            var (fall, turn, flip, start, size) = (Between(190, 330), Between(-3, 3), Between(5, 10), Between(0, 6.28f), Between(0.7f, 1.15f));
            var flown = (1 - MathF.Exp(-AirResistance * _time)) / AirResistance;
            var at = new Vector2(side * corner.X, -corner.Y) + (speed + new Vector2(0, fall)) * flown
                + new Vector2(MathF.Sin(_time * 2 + start) * 26 * MathF.Min(_time, 1), -fall * _time);
            if (at.Y > -corner.Y - Size.X)
                Add(mesh, at, Size * size, start + turn * _time, MathF.Cos(start + flip * _time), Colors[i / 2 % Colors.Length]);
        }

        float Between(float low, float high) => low + (high - low) * (float)random.NextDouble();
    }

    /// <param name="face">Share of the piece that is turned towards the viewer, from -1 to 1. Below 0 its back shows.</param>
    private void Add(QuadMesh mesh, Vector2 at, Vector2 size, float angle, float face, Color color)
    {
        var shade = face < 0 ? 0.72f : 1;
        color = new Color(color.R * shade, color.G * shade, color.B * shade, Color.A);
        size.Y *= MathF.Max(MathF.Abs(face), 0.12f);
        BoxQuads.Add(mesh, new Rect(-size / 2, size), 4, color, color);
        var (sin, cos) = MathF.SinCos(angle);
        foreach (ref var vertex in mesh.Vertices[^4..])
            vertex.Position = new Vector3(at.X + vertex.Position.X * cos - vertex.Position.Y * sin, at.Y + vertex.Position.X * sin + vertex.Position.Y * cos, 0);
    }
}
