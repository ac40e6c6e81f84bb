using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Mesh of grass blades along a circle with a diameter of 1. The material raises them and makes them sway.</summary>
public sealed partial class GrassBlades : MeshRenderer
{
    [Dependency] private partial Shared Kept { get; }

    private static readonly int Swaying = ShaderProperty.ToId("_Sway");
    private static readonly int Roundness = ShaderProperty.ToId("_Roundness");

    private readonly MaterialPropertyBlock _look = new();

    public GrassBlades() => Shadows = ShadowCasting.Off;

    /// <param name="sway">Strength of the swaying; 1 is that of a storm.</param>
    /// <param name="roundness">At 1 the blades lie flat and form a round rim.</param>
    public void Bend(float sway, float roundness)
    {
        _look.SetFloat(Swaying, sway);
        _look.SetFloat(Roundness, roundness);
        SetPropertyBlock(_look);
    }

    protected override void Awake()
    {
        Mesh = Kept.Ring;
        base.Awake();
    }

    private sealed class Shared
    {
        private const int Count = 110;

        public Mesh Ring { get; } = Build();

        /// <summary>
        /// Two corners of each triangle lie on the rim. The second texture coordinates
        /// mark the third corner, which is the tip, and hold the blade's number.
        /// </summary>
        private static Mesh Build()
        {
            var mesh = new Mesh { Name = "GrassBlades" };
            mesh.Resize(Count * 3, Count * 3);
            for (var i = 0; i < mesh.VertexCount; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau / Count * (i / 3 + i % 3 * 0.62f));
                mesh.Vertices[i] = new MeshVertex(new Vector3(sin, 0, cos) * 0.5f, Vector3.UnitY, new Color32(255, 255, 255))
                {
                    Uv2 = new Vector4(i % 3 == 1 ? 1 : 0, i / 3 / (float)Count, 0, 0),
                };
                mesh.Indices[i] = i;
            }

            mesh.RecalculateBounds();
            return mesh;
        }
    }
}
