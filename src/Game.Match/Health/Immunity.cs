namespace Game.Match.Health;

/// <summary>A special that protects its player from all damage until the player attacks.</summary>
public interface IImmunity
{
    bool IsImmune { get; }

    void CancelImmunity();
}

/// <summary>Tells whether an object can be harmed now.</summary>
public static class Immunity
{
    extension(SceneObject target)
    {
        public bool IsImmune => target.GetComponent<IImmunity>() is { IsImmune: true };

        /// <summary>Whether the object dodges all hits at present.</summary>
        public bool IsDodging => target.GetComponent<IDodgeable>() is { } dodgeable && dodgeable.CanDodge();
    }
}
