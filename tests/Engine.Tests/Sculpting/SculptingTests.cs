/*
 * Checks models described in XML from the file to the finished mesh: closed surfaces, bone
 * weights, simpler levels, palettes, skins, blend shapes, the disk cache and fault messages. Each
 * test writes its files into the content folder, loads them through the asset database and
 * inspects the geometry or the log. Where the cache matters, a second runtime with the same
 * options loads the model again, as it shares the folders but not the assets already in memory.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Tests.Assets;

namespace Engine.Tests.Sculpting;

public sealed class SculptingTests : ContentFolderFixture
{
    /// <summary>
    /// A shape with pair="true" appears on both sides of x = 0, and its bone name is completed by
    /// side: "Hand" becomes HandR at positive x and HandL at negative x. The upper ball names no
    /// bone, so its points must find Head by nearness.
    /// </summary>
    private const string Creature = """
        <Model>
          <Colors fur="#804020"/>
          <Bone name="Hips" at="0 0.33 0"/>
          <Bone name="Head" parent="Hips" at="0 0.84 0"/>
          <Bone name="HandL" parent="Hips" at="-0.3 0.6 0"/>
          <Bone name="HandR" parent="Hips" at="0.3 0.6 0"/>
          <Bone name="FootL" parent="Hips" at="-0.14 0.2 0"/>
          <Bone name="FootR" parent="Hips" at="0.14 0.2 0"/>
          <Ball at="0 0.6 0" size="0.28" color="fur" bone="Hips"/>
          <Cone from="0.3 0.6 0" to="0.6 0.5 0" size="0.08" color="fur" bone="Hand" pair="true"/>
          <Cone from="0.14 0.3 0" to="0.14 0.06 0" size="0.08" color="fur" bone="Foot" pair="true"/>
          <Ball at="0 1.1 0" size="0.3" color="fur"/>
          <Eyes at="0.12 1.15"/>
        </Model>
        """;

    [Fact]
    public void BodiesAreClosedAndFaceOutwards()
    {
        Write("Ball.xml", """<Model triangles="2000"><Ball at="0 1 0" size="0.5"/></Model>""");
        var mesh = Assets.Load<Model>("Ball")!.Mesh;

        // The triangle count in the file is a target, not an exact number, hence the wide range
        // around 2000.
        Assert.InRange(mesh.IndexCount / 3, 1500, 2600);
        var edges = new Dictionary<(int, int), int>();
        for (var i = 0; i < mesh.IndexCount; i += 3)
        {
            var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
            var corner = mesh.Vertices[a].Position;
            var facing = Vector3.Cross(mesh.Vertices[b].Position - corner, mesh.Vertices[c].Position - corner);
            // The ball's centre is at (0, 1, 0), so the normal given by the order of the corners
            // must point away from there.
            Assert.True(Vector3.Dot(facing, corner - Vector3.UnitY) > 0);
            foreach (var edge in new[] { (a, b), (b, c), (c, a) })
                edges[edge] = edges.GetValueOrDefault(edge) + 1;
        }

        // In a closed surface with one winding, each directed edge occurs once and its reverse
        // belongs to the neighbouring triangle. A hole leaves an edge without its reverse; a
        // flipped triangle makes an edge count twice.
        Assert.All(edges, edge => Assert.True(edge.Value == 1 && edges.ContainsKey((edge.Key.Item2, edge.Key.Item1))));
        foreach (var vertex in mesh.Vertices)
            Assert.InRange(Vector3.Distance(vertex.Position, Vector3.UnitY), 0.49f, 0.51f);
    }

    [Fact]
    public void PointsFollowTheBonesThatAreNearThem()
    {
        Write("Creature.xml", Creature);
        var model = Assets.Load<Model>("Creature")!;
        var mesh = model.Mesh;
        for (var i = 0; i < mesh.VertexCount; i++)
        {
            var weights = mesh.BoneWeights[i];
            // The weights are whole numbers that must add up to exactly 255, so rounding may not
            // lose or add a step.
            Assert.Equal(255, weights.Weight0 + weights.Weight1 + weights.Weight2 + weights.Weight3);
            var position = mesh.Vertices[i].Position;
            var bone = model.Bones[weights.Bone0].Name;
            // Looks only at places that clearly belong to one bone. The body ball ends at 0.6 +
            // 0.28 = 0.88, for example, so above 1 there is nothing but the head. Points in
            // between may blend and are not checked.
            if (position.Y > 1)
                Assert.Equal("Head", bone);
            else if (position.X > 0.5f)
                Assert.Equal("HandR", bone);
            else if (position is { Y: < 0.05f, X: < 0 })
                Assert.Equal("FootL", bone);
        }
    }

    [Fact]
    public void SimplerMeshesHaveFewerTrianglesAndTheSameSize()
    {
        Write("Flower.xml", """
            <Model>
              <Cone from="0 -0.02 0" to="0 0.3 0" size="0.03 0.01" as="part"/>
              <Ball at="0 0.32 0" size="0.1 0.04 0.1" as="part"/>
              <Ball at="0 0.35 0" size="0.04 0.02 0.04" as="part"/>
            </Model>
            """);
        var mesh = Assets.Load<Model>("Flower")!.Mesh;
        // Counts the full mesh as the first level, so the expected 4 means three simpler ones.
        var levels = 1;
        for (var simpler = mesh.Simpler; simpler.Exists(); simpler = simpler.Simpler, levels++)
        {
            // Compared with the full mesh, not with the level before.
            Assert.InRange(simpler.IndexCount, 3, mesh.IndexCount * 0.7f);
            // The flower is thin and small, so a level that dropped or shrank a part would show in
            // the size of its bounds.
            Assert.True(Vector3.Distance(simpler.Bounds.Size, mesh.Bounds.Size) < 0.05f, $"{simpler.Bounds.Size} instead of {mesh.Bounds.Size}");
        }

        Assert.Equal(4, levels);
    }

    [Fact]
    public void TemplatesShowModelsAndEachCopyMovesItsOwnBones()
    {
        Write("Creature.xml", Creature);
        Write("Hero.xml", "<Template><Model model=\"@Creature\" localPosition=\"0 2 0\"/></Template>");
        var template = Assets.Load<SceneObject>("Hero")!;
        var (first, second) = (template.Instantiate(), template.Instantiate());

        var skin = first.GetComponentInChildren<SkinnedMeshRenderer>()!;
        Assert.Equal(skin.Mesh!.BindPoses.Length, skin.Bones.Count);
        // The bones must lie below this copy and not below the template or the other copy;
        // otherwise moving one hero would bend another.
        Assert.All(skin.Bones, bone => Assert.True(bone!.IsChildOf(first.Transform)));
        Assert.Equal(2, skin.Transform.Position.Y);
        Assert.NotSame(skin.Bones[0], second.GetComponentInChildren<SkinnedMeshRenderer>()!.Bones[0]);
        Assert.Empty(Logged);
    }

    [Fact]
    public void PartsTakeTheirColourOutOfAPalette()
    {
        // The trim number picks the palette colour, counted from zero: the lower box has none and
        // gets the first, white, while trim 2 gets the third, #ffcc00, which is (255, 204, 0).
        Write("Sword.xml", """<Model><Box at="0 0 0" size="0.5" as="part"/><Box at="0 2 0" size="0.5" as="part" trim="2"/></Model>""");
        Write("Gold.xml", """<Palette colors="#ffffff #ff0000 #ffcc00"/>""");
        var palette = Assets.Load<Texture2D>("Gold")!;
        foreach (var vertex in Assets.Load<Model>("Sword")!.Mesh.Vertices)
            Assert.Equal(vertex.Position.Y < 1 ? new Color32(255, 255, 255) : new Color32(255, 204, 0), palette.GetPixel((int)(vertex.Uv.X * palette.Width), 0));

        // Here trim is set on a shape without as="part", and the model is refused.
        Write("Wrong.xml", """<Model><Ball at="0 0 0" size="1" trim="1"/></Model>""");
        Assert.Null(Assets.Load<Model>("Wrong"));
    }

    [Fact]
    public void ASkinKeepsTheShapesBelowItAndChangesTheirColours()
    {
        Write("Creature.xml", Creature);
        // The skin redefines the colour name "fur" and adds a ball of its own. The ball's top at 2
        // + 0.1 = 2.1 sets the new upper bound, while the lower bound must stay that of the
        // creature.
        Write("Creature1.xml", """<Model skinOf="@Creature"><Colors fur="#00ff00"/><Ball at="0 2 0" size="0.1" as="part"/></Model>""");
        var (plain, dressed) = (Assets.Load<Model>("Creature")!, Assets.Load<Model>("Creature1")!);

        var (brown, green) = (new Color32(0x80, 0x40, 0x20), new Color32(0, 255, 0));
        Assert.Contains(plain.Mesh.Vertices.ToArray(), vertex => vertex.Color == brown);
        Assert.DoesNotContain(dressed.Mesh.Vertices.ToArray(), vertex => vertex.Color == brown);
        Assert.Contains(dressed.Mesh.Vertices.ToArray(), vertex => vertex.Color == green);
        Assert.Equal(plain.Mesh.Bounds.Min.Y, dressed.Mesh.Bounds.Min.Y);
        Assert.Equal(2.1f, dressed.Mesh.Bounds.Max.Y, 0.01f);
        Assert.Empty(Logged);
    }

    [Fact]
    public void MeshesAreKeptOnDiskAndDamagedOnesMadeAgain()
    {
        Write("Kept.xml", """<Model triangles="500"><Ball at="0 0 0" size="1"/></Model>""");
        var made = Assets.Load<Model>("Kept")!.Mesh.VertexCount;
        var folder = Path.Combine(Runtime.Options.CacheFolder, "models");
        var kept = Assert.Single(Directory.GetFiles(folder, "Kept-*"));

        // Another program is storing the same mesh.
        using var draft = new FileStream(Path.Combine(folder, $".{Path.GetFileName(kept)}.busy"), FileMode.CreateNew, FileAccess.Write, FileShare.None);
        var whole = File.ReadAllBytes(kept);
        // One copy is cut short; the other has the right length but holds zeros, so comparing
        // lengths would not expose it.
        foreach (var damaged in (byte[][])[whole[..1000], new byte[whole.Length]])
        {
            File.WriteAllBytes(kept, damaged);
            // Plays the part of a draft left behind by a store that broke off. It must be gone
            // afterwards, while the busy one, still open here, must stay.
            File.Copy(kept, Path.Combine(folder, $".{Path.GetFileName(kept)}.draft"));
            // A new runtime has not loaded the mesh yet, so it has to deal with the damaged file.
            using var other = new Runtime(Runtime.Options);
            using (other.Enter())
                Assert.Equal(made, Runtime.Current.Get<AssetDatabase>().Load<Model>("Kept")!.Mesh.VertexCount);

            Assert.Equal(whole, File.ReadAllBytes(kept));
            // In ordinal order the dot (46) sorts before the K (75), so the busy draft comes
            // first.
            Assert.Equal([draft.Name, kept], Directory.GetFiles(folder).Order(StringComparer.Ordinal));
        }
    }

    [Fact]
    public void AModelTurnsIntoAnotherOneOfTheSameShapes()
    {
        Write("Egg.xml", """<Model becomes="@Bird"><Ball at="0 1 0" size="0.5" color="#ff0000"/><Ball at="0 1 0" size="0.1" as="part"/></Model>""");
        Write("Bird.xml", """<Model><Ball at="0 1.2 0" size="0.3 0.6 0.4" color="#0000ff"/><Ball at="0 2 0.5" size="0.2" as="part" color="#00ff00"/></Model>""");
        Check(Assets);
        // The second check runs in a runtime that shares the cache folder, so the blend shape must
        // also survive being stored and read back.
        using var other = new Runtime(Runtime.Options);
        using (other.Enter())
            Check(Runtime.Current.Get<AssetDatabase>());

        static void Check(AssetDatabase assets)
        {
            var mesh = assets.Load<Model>("Egg")!.Mesh;
            var shape = Assert.Single(mesh.BlendShapes);
            Assert.Equal("Bird", shape.Name);
            // The two shapes of the bird, built by hand. A point of the egg moved by its offset
            // must lie on the surface of its counterpart, at a distance of 0.
            var (body, part) = (new Ball(new Vector3(0, 1.2f, 0), new Vector3(0.3f, 0.6f, 0.4f), Quaternion.Identity), new Ball(new Vector3(0, 2, 0.5f), new Vector3(0.2f), Quaternion.Identity));
            for (var i = 0; i < mesh.VertexCount; i++)
            {
                var vertex = mesh.Vertices[i];
                var (target, color) = vertex.Color == new Color32(255, 0, 0) ? (body, 0x0000ff) : (part, 0x00ff00);
                Assert.Equal(0, target.Distance(vertex.Position + shape.PositionOffsets[i]), 0.01f);
                // The target colour travels as one number, red * 65536 + green * 256 + blue, so
                // green is 65280. A float holds whole numbers up to 2^24 exactly, which covers 24
                // bits of colour.
                Assert.Equal(color, vertex.Uv2.Z);
            }
        }
    }

    /// <summary>
    /// The egg has two balls. The first bird has one shape, so the message must give the number 2;
    /// the second starts with a box, and "shape 1" shows that shapes are counted from one.
    /// </summary>
    [Theory]
    [InlineData("<Ball at='0 0 0'/>", "2")]
    [InlineData("<Box at='0 0 0' size='1'/><Ball at='0 0 0'/>", "shape 1")]
    public void AModelTurnsIntoNoneOfOtherShapes(string shapes, string cause)
    {
        Write("Egg.xml", "<Model becomes='@Bird'><Ball at='0 0 0'/><Ball at='0 0 0'/></Model>");
        Write("Bird.xml", $"<Model>{shapes}</Model>");
        Assert.Null(Assets.Load<Model>("Egg"));
        Assert.Contains(cause, Assert.Single(Logged));
    }

    [Theory]
    [InlineData("<Model>\n<Blob/></Model>", "(2)", "Blob")]
    [InlineData("<Model>\n<Ball at='0 0 0' sise='1'/></Model>", "(2)", "sise")]
    [InlineData("<Model>\n\n<Ball at='0 0 0' color='furr'/></Model>", "(3)", "furr")]
    [InlineData("<Model>\n<Ball at='0 x 0'/></Model>", "(2)", "at")]
    public void FaultsNameTheirLineAndCause(string text, string line, string cause)
    {
        Write("Thing.xml", text);
        Assert.Null(Assets.Load<Model>("Thing"));
        var fault = Assert.Single(Logged);
        Assert.Contains("Thing.xml" + line, fault);
        Assert.Contains(cause, fault);
    }
}
