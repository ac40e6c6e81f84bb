/*
 * Visits 201 by 201 whole-number places around the origin at start, and puts a copy of a template
 * wherever one of three noise tests passes its threshold.
 */
using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Fills an empty scene with obstacles for tests.</summary>
public sealed partial class ArenaTestObstaclesGenerator : Behaviour
{
    private const int Reach = 100;

    [Field] private SceneObject[] _trees = [];
    [Field] private SceneObject[] _bushes = [];
    [Field] private SceneObject[] _rocks = [];

    protected override void Start()
    {
        var parent = new SceneObject("ArenaTestScene_Obstacles");
        for (var x = -Reach; x <= Reach; x++)
        {
            for (var z = -Reach; z <= Reach; z++)
            {
                // The first passing test wins, so a rock displaces a bush, and a bush a tree.
                var kind = ShouldAddRock(x, z) ? _rocks : ShouldAddBush(x, z) ? _bushes : ShouldAddTree(x, z) ? _trees : [];
                if (kind.Length == 0)
                    continue;

                // Varies the template by place: x = -3, z = 5 and four templates give 15 % 4 = 3.
                var template = kind[Math.Abs(x * z) % kind.Length];
                template.Instantiate(new Vector3(x, template.Transform.Position.Y, z), Transform.Rotation, parent);
            }
        }
    }

    private static bool ShouldAddRock(int x, int y) => Perlin.Noise(x * 3.5f, y * 3.5f) > 0.97f;

    private static bool ShouldAddBush(int x, int y) => Perlin.Noise(x * 1.7f, y * 1.7f) > 0.93f;

    private static bool ShouldAddTree(int x, int y) => Perlin.Noise(x * 2.3f, y * 2.3f) > 0.83f;
}
