using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Shows a tongue that can stretch to any length.</summary>
public sealed partial class Tongue : Behaviour
{
    private const float ShortestWay = 0.01f;

    /// <summary>Middle part of the tongue, whose model is one world unit long.</summary>
    [Field] private SceneObject _stretch = null!;

    [Field] private SceneObject _tip = null!;
    [Field] private Transform _mouth = null!;

    /// <summary>Position where the tongue begins.</summary>
    public Vector3 Mouth => _mouth.Position;

    /// <summary>Stretches the tongue to a place. To be called every frame, since both the place and the mouth move.</summary>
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
