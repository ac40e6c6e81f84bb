using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws a copy of its element's graphic behind the graphic, in one colour and with an offset.</summary>
public partial class Shadow : UiBehaviour, IMeshModifier
{
    [Field] public partial Color EffectColor { get; set; } = new(0, 0, 0, 0.5f);
    [Field] public partial Vector2 EffectDistance { get; set; } = new(0, -4);

    public virtual void ModifyMesh(QuadMesh mesh) => AddCopy(mesh, mesh.VertexCount, EffectDistance);

    protected override void OnEnable() => Refresh();
    protected override void OnDisable() => Refresh();

    /// <summary>Adds a coloured copy of the last vertices below everything else.</summary>
    protected void AddCopy(QuadMesh mesh, int corners, Vector2 offset)
    {
        var copy = mesh.InsertFirst(corners / 4);
        mesh.Vertices[^corners..].CopyTo(copy);
        foreach (ref var vertex in copy)
        {
            vertex.Position += new Vector3(offset, 0);
            vertex.Color = Recolor(vertex.Color);
            vertex.Paint = Recolor(vertex.Paint);
        }
    }

    private Color32 Recolor(Color32 own) => EffectColor with { A = EffectColor.A * own.A / 255f };

    private void OnFieldChanged() => Refresh();

    private void Refresh()
    {
        if (GetComponent<Graphic>() is { } graphic)
            graphic.SetMeshDirty();
    }
}
