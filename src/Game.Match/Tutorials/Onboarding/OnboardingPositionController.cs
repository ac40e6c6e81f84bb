using System.Numerics;

namespace Game.Match.Tutorials;

/// <summary>Knows the marked places of the first match's arena, in the order in which they stand there.</summary>
public sealed partial class OnboardingPositionController : Behaviour
{
    private readonly Dictionary<OnboardingPosition.Type, List<PositionInfo>> _positions = [];

    /// <summary>All places of a kind, in a list of the caller's own.</summary>
    public List<PositionInfo> GetPositions(OnboardingPosition.Type type) => [.. _positions.GetValueOrDefault(type, [])];

    protected override void Start()
    {
        foreach (var marker in Runtime.Current.Scenes.FindAll<OnboardingPosition>())
        {
            if (!_positions.TryGetValue(marker.PositionType, out var places))
                _positions[marker.PositionType] = places = [];

            places.Add(new PositionInfo(marker.Transform.Position, marker.Transform.Rotation));
            marker.SceneObject.Destroy();
        }
    }

    public readonly record struct PositionInfo(Vector3 Position, Quaternion Rotation);
}
