namespace Engine.Sculpting;

/// <summary>The pictures that every model provides as sprites, written charFace="@Lion/Face".</summary>
public enum ModelView
{
    /// <summary>Only the head, for small icons.</summary>
    Face,

    /// <summary>Head and shoulders.</summary>
    Portrait,

    /// <summary>The whole model.</summary>
    Figure,

    /// <summary>The whole model in a large picture.</summary>
    Poster,
}
