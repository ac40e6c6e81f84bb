namespace Engine.Sculpting;

/// <summary>Adds several shapes and bones for one element of a model's text. Holds no state.</summary>
public abstract class SculptureFeature
{
    public abstract void Add(SculptureElement element, Sculpture sculpture);

    /// <summary>Runs after all other elements of the model were added.</summary>
    public virtual void Finish(Sculpture sculpture)
    {
    }
}

/// <summary>Names the element that a feature handles.</summary>
public sealed class SculptureFeatureAttribute(string element) : ClassAttribute<SculptureFeature, string>(element);
