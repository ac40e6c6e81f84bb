using System.Numerics;

namespace Game.Match.Tests.Flow;

/// <summary>An arena that is there at once: three players can begin in it.</summary>
internal sealed class Meadow : ISceneSource
{
    /// <summary>Nothing is found in its place.</summary>
    public bool IsLost { get; init; }

    public Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress) =>
        Task.FromResult<IReadOnlyList<SceneObject>?>(IsLost ? null : []);

    public static SceneObject CreatePlayerPoints()
    {
        var points = SceneObject.CreateTemplate("MeadowPoints");
        for (var x = -5; x <= 5; x += 5)
            SceneObject.CreateTemplate("Point", points).Transform.Position = new Vector3(x, 0, 0);

        return points;
    }
}
