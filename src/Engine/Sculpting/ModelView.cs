namespace Engine.Sculpting;

/// <summary>A picture that every model gives of itself, as a sprite: charFace="@Lion/Face".</summary>
public enum ModelView
{
    /// <summary>The head alone, for small icons.</summary>
    Face,

    /// <summary>Head and shoulders.</summary>
    Portrait,

    /// <summary>All of it.</summary>
    Figure,

    /// <summary>The same for as much of a screen.</summary>
    Poster,
}
