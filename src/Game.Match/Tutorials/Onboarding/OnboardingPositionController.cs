using System.Numerics;

namespace Game.Match.Tutorials;

/// <summary>Finds the marked positions of the onboarding arena, in their order.</summary>
public sealed partial class OnboardingPositionController : Behaviour
{
    private readonly Dictionary<OnboardingPosition.Type, List<PositionInfo>> _positions = [];

    /// <summary>Returns all positions of a type in a new list.</summary>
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
