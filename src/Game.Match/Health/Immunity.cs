namespace Game.Match.Health;

/// <summary>A special that keeps its player from all harm until he attacks.</summary>
public interface IImmunity
{
    bool IsImmune { get; }

    void CancelImmunity();
}

/// <summary>Tells whether somebody can be harmed now.</summary>
public static class Immunity
{
    extension(SceneObject target)
    {
        public bool IsImmune => target.GetComponent<IImmunity>() is { IsImmune: true };

        /// <summary>Whatever would hit misses.</summary>
        public bool IsDodging => target.GetComponent<IDodgeable>() is { } dodgeable && dodgeable.CanDodge();
    }
}
