using System.Numerics;

namespace Engine.Ui;

/// <summary>Draws a solid, rounded panel or button face.</summary>
[Widget]
public sealed partial class Panel : Image
{
    /// <summary>The panel's look; without one, the panel is invisible.</summary>
    [Field] public partial PanelLook? Look { get; set; }

    /// <summary>How far the face is pressed down onto the lower edge, from 0 to 1.</summary>
    [Field] public partial float PressDepth { get; set; }

    internal override float CornerRadius => Look.Exists() ? Look.Radius : 0;

    public override LayoutSize GetLayoutSize(Axis axis) => LayoutSize.None;

    protected override void BuildWhole(QuadMesh mesh)
    {
        var look = Look;
        if (!look.Exists())
            return;

        var whole = RectTransform.Rect;
        var sunk = look.LipHeight * PressDepth;
        var body = whole with { Height = whole.Height - sunk };
        if (look.Shadow.A > 0)
            BoxQuads.Add(mesh, Move(whole, look.ShadowOffset), look.Radius, Tint(look.Shadow), Tint(look.Shadow), look.ShadowSoftness);

        BoxQuads.Add(mesh, body, look.Radius, Tint(look.Outline), Tint(look.Outline));
        var inner = body.Expand(-look.OutlineWidth);
        var radius = MathF.Max(0, look.Radius - look.OutlineWidth);
        var lip = look.LipHeight - sunk;
        if (lip > 0)
            BoxQuads.Add(mesh, inner, radius, Tint(look.Lip), Tint(look.Lip));

        var face = new Rect(inner.X, inner.Y + lip, inner.Width, inner.Height - lip);
        var foot = look.Foot.A > 0 ? look.Foot : look.Face;
        BoxQuads.Add(mesh, face, radius, Tint(look.Face), Tint(foot), border: look.RimWidth, borderColor: Tint(look.Rim));
        AddGloss(mesh, face, radius, look.Gloss);
    }

    private void AddGloss(QuadMesh mesh, Rect face, float radius, Color gloss)
    {
        if (gloss.A <= 0)
            return;

        var height = Math.Clamp(face.Height * 0.09f, 3, 12);
        var inset = MathF.Max(radius * 0.7f, height);
        var place = new Rect(face.X + inset, face.Max.Y - height * 2.1f, face.Width - inset * 2, height);
        BoxQuads.Add(mesh, place, height, Tint(gloss), Tint(gloss));
    }

    private Color Tint(Color color) => color * Color;

    private static Rect Move(Rect rect, Vector2 offset) => new(rect.Min + offset, rect.Size);
}
