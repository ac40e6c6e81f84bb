using System.Numerics;

namespace Game.Match.Tests.Flow;

/// <summary>An arena without any content, which loads at once. It has places for three players.</summary>
internal sealed class Meadow : ISceneSource
{
    /// <summary>Whether the arena cannot be found.</summary>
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
