namespace Game.Match.Movement;

/// <summary>Draws its object at a smoothed place, because the object's own position changes only in ticks.</summary>
public interface IDrawnPlace
{
    /// <summary>The object's place on the ground, as it is drawn in this frame.</summary>
    Transform DrawnPlace { get; }
}

/// <summary>Finds the place to which hints, signs and effects of an object belong. Beside the object's own position they would tremble.</summary>
public static class DrawnPlaces
{
    public static Transform FindDrawnPlace(this SceneObject target) => target.GetComponent<IDrawnPlace>() is { } drawn ? drawn.DrawnPlace : target.Transform;
}
