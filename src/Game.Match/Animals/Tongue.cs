using System.Numerics;

namespace Game.Match.Animals;

/// <summary>A tongue that can be longer than the animal that has it.</summary>
public sealed partial class Tongue : Behaviour
{
    private const float ShortestWay = 0.01f;

    /// <summary>One unit long.</summary>
    [Field] private SceneObject _stretch = null!;

    [Field] private SceneObject _tip = null!;
    [Field] private Transform _mouth = null!;

    /// <summary>Where it begins.</summary>
    public Vector3 Mouth => _mouth.Position;

    /// <summary>Called each frame; the place moves on, and so does the mouth.</summary>
    public void Reach(Vector3 place)
    {
        Show(true);
        var way = place - Mouth;
        var length = way.Length();
        var turned = length > ShortestWay ? Rotation.Look(way, Vector3.UnitY) : Transform.Rotation;
        _stretch.Transform.SetPose(Mouth, turned);
        _stretch.Transform.LocalScale = new(1, 1, length);
        _tip.Transform.SetPose(place, turned);
    }

    public void PullIn() => Show(false);

    private void Show(bool isOut)
    {
        _stretch.SetActive(isOut);
        _tip.SetActive(isOut);
    }
}
