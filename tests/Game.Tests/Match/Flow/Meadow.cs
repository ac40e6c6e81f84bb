using System.Numerics;
using Engine;

namespace Game.Tests.Match.Flow;

/// <summary>An arena that is there at once: three players can begin in it.</summary>
internal sealed class Meadow : ISceneSource
{
    public Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress) =>
        Task.FromResult<IReadOnlyList<SceneObject>?>([Point(-5), Point(0), Point(5)]);

    private static SceneObject Point(float x)
    {
        var point = SceneObject.CreateTemplate("Point");
        point.Tag = "SpawnPoint";
        point.Transform.Position = new Vector3(x, 0, 0);
        return point;
    }
}
