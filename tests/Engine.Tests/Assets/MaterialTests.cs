/*
 * Checks materials and meshes that are described in content files. The material tests write a
 * shader and the files that use it, load them and compare the result or the logged error. The mesh
 * test builds a thin arc and applies a tenth of its blend shape by hand, to see where its vertices
 * go and which way its triangles face.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Tests.Assets;

public sealed class MaterialTests : ContentFolderFixture
{
    [Fact]
    public void AMaterialIsReadWithItsShader()
    {
        Write("shaders/Glow.glsl", """
            #queue 2450
            #keyword HOT
            #property _Strength 3
            #pass Forward light=ForwardBase
            #pass Halo light=Always blend=additive detail=200
            #vertex
            #fragment
            """);
        Write("Ember.xml", """
            <Material shader="Hidden/Glow" queue="3100" keywords="HOT" withoutPasses="Always" _Color="#ff000080" _Offset="1 -2.5"/>
            """);
        Write("Variants.xml", """<ShaderVariants materials="@Ember"/>""");
        var material = Assets.Load<Material>("Ember")!;
        Assert.Equal([material], Assets.Load<ShaderVariants>("Variants")!.Materials);
        // The material's own queue of 3100 wins over the shader's 2450. It sets no _Strength, so
        // the shader's default of 3 remains.
        Assert.Equal((3100, true, 3f), (material.RenderQueue, material.IsTransparent, material.GetFloat("_Strength")));
        // Two numbers fill X and Y, and the rest become 0.
        Assert.Equal(new Vector4(1, -2.5f, 0, 0), material.GetVector("_Offset"));
        // The last two digits, 80, are 128 of 255, about 0.502, which equals 0.5 when rounded to
        // two places.
        Assert.Equal(0.5f, material.Color.A, 2);
        Assert.True(material.IsKeywordEnabled("HOT"));
        // The material leaves out passes by their light value and not by their name: "Always"
        // belongs to Halo, so only Forward is drawn.
        Assert.Equal([true, false], material.Shader.Passes.Select(material.Draws));
    }

    [Theory]
    [InlineData("""<Material/>""", "needs a shader")]
    [InlineData("""<Material shader="Nowhere"/>""", "no shader \"Nowhere\"")]
    [InlineData("""<Material shader="Toon" _Color="reddish"/>""", "neither a colour")]
    [InlineData("""<Material shader="Toon" gloss="1"/>""", "gloss")]
    [InlineData("""<Material shader="Toon" _MainTex="@Other"/>""", "Other")]
    public void AFaultyMaterialIsAnErrorWithItsLine(string text, string message)
    {
        // This file exists and loads, so the case that uses it as _MainTex fails because a
        // material is the wrong kind of asset there.
        Write("Other.xml", """<Material shader="Toon"/>""");
        // The comment pushes the material to the second line, so the message must contain a 2.
        Write("Broken.xml", "<!-- first line -->\n" + text);
        Assert.Null(Assets.Load<Material>("Broken"));
        Assert.Contains(Logged, entry => entry.Contains("Broken.xml") && entry.Contains('2') && entry.Contains(message));
    }

    [Fact]
    public void ARingWidensInwardsAndOpensForwards()
    {
        Write("Marks.set.xml", """
            <Assets><Mesh name="Tile"/><Mesh name="Border" shape="Sector" angle="90" inner="1" steps="8"/></Assets>
            """);
        Assert.Equal(new Vector3(0.5f, 0, 0.5f), Assets.Load<Mesh>("Tile")!.Bounds.Max);
        var border = Assets.Load<Mesh>("Border")!;
        // The sector spans 45 degrees to either side of the Z axis. Its ends lie at X = sin 45°
        // and Z = cos 45°, both about 0.707, and its middle reaches Z = 1.
        Assert.Equal(new Vector3(MathF.Sqrt(0.5f), 0, 1), border.Bounds.Max);
        Assert.Equal(MathF.Sqrt(0.5f), border.Bounds.Min.Z, 0.0001f);

        // Vertex 8 is in the middle of the arc at radius 1. A tenth of the blend shape pulls it
        // inwards to 0.9.
        var middle = border.Vertices[8].Position + border.BlendShapes[0].PositionOffsets[8] * 0.1f;
        Assert.Equal(new Vector3(0, 0, 0.9f), middle);
        for (var i = 0; i < border.IndexCount; i += 3)
        {
            var (a, b, c) = (Corner(i), Corner(i + 1), Corner(i + 2));
            // A positive Y means that the triangle faces up. The offsets are needed, because with
            // an inner radius of 1 the ring has no width and its triangles no area.
            Assert.True(Vector3.Cross(b - a, c - a).Y > 0);
        }

        Vector3 Corner(int index) => border.Vertices[border.Indices[index]].Position + border.BlendShapes[0].PositionOffsets[border.Indices[index]] * 0.1f;
    }
}
