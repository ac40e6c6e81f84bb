namespace Engine.Sculpting;

/// <summary>The effect of a shape on the sculpture.</summary>
public enum ShapeRole
{
    /// <summary>Joins the body smoothly.</summary>
    Body,

    /// <summary>Is cut out of the body.</summary>
    Cut,

    /// <summary>Colours the body's surface inside the shape, with a sharp edge.</summary>
    Paint,

    /// <summary>Remains separate from the body, with sharp edges: eyes, teeth, planks.</summary>
    Part,
}
