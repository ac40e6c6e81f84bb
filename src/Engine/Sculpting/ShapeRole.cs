namespace Engine.Sculpting;

/// <summary>What a shape does to the sculpture.</summary>
public enum ShapeRole
{
    /// <summary>Joins the body smoothly.</summary>
    Body,

    /// <summary>Takes material away.</summary>
    Cut,

    /// <summary>Colours the surface inside of it, with a crisp edge.</summary>
    Paint,

    /// <summary>Stays a part of its own, with crisp edges: eyes, teeth, planks.</summary>
    Part,
}
