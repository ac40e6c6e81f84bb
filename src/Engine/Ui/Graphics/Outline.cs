using System.Numerics;

namespace Engine.Ui;

/// <summary>Surrounds the graphic beside it with a border of one colour.</summary>
public sealed partial class Outline : Shadow
{
    public override void ModifyMesh(QuadMesh mesh)
    {
        var corners = mesh.VertexCount;
        for (var i = 0; i < 8; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 8);
            AddCopy(mesh, corners, new Vector2(cosine, sine) * Vector2.Abs(EffectDistance).Length() * 0.7071f);
        }
    }
}
