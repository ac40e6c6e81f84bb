using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Draws a gradient of two colours over the graphic of the same element.</summary>
public sealed partial class GradientFill : UiBehaviour, IMeshModifier
{
    public enum Type
    {
        /// <summary>The first colour is at the top.</summary>
        Vertical,

        /// <summary>The first colour is on the left.</summary>
        Horizontal,

        /// <summary>The first colour is in the middle, and the second one on both sides.</summary>
        Centered,
    }

    [Field] public partial Type GradientType { get; set; }

    /// <summary>Share of the graphic that has only the second colour, from 0 to 1.</summary>
    [Field] public partial float Offset { get; set; }

    [Field] public partial Color StartColor { get; set; } = Color.White;
    [Field] public partial Color EndColor { get; set; } = Color.Black;

    public void ModifyMesh(QuadMesh mesh)
    {
        if (!IsActiveAndEnabled || mesh.VertexCount == 0)
            return;

        // Outlines and shadows of texts keep their colours.
        var face = mesh.Vertices[^(GetComponent<Text>()?.FaceCorners ?? mesh.VertexCount)..];
        var axis = GradientType == Type.Vertical ? 1 : 0;
        var (low, high) = (float.MaxValue, float.MinValue);
        foreach (ref var vertex in face)
            (low, high) = (MathF.Min(low, vertex.Position[axis]), MathF.Max(high, vertex.Position[axis]));

        foreach (ref var vertex in face)
        {
            var place = high > low ? (vertex.Position[axis] - low) / (high - low) : 0;
            var share = GradientType switch
            {
                Type.Vertical => 1 - Math.Clamp(place - Offset, 0, 1),
                Type.Horizontal => Math.Clamp(place - Offset, 0, 1),
                _ => MathF.Abs(place * 2 - 1),
            };
            vertex.Color = Color.Lerp(StartColor, EndColor, share);
        }
    }

    protected override void OnEnable() => OnFieldChanged();
    protected override void OnDisable() => OnFieldChanged();

    private void OnFieldChanged()
    {
        if (GetComponent<Graphic>() is { } graphic)
            graphic.SetMeshDirty();
    }
}
