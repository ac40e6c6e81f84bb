namespace Engine.Sculpting;

/// <summary>Lays down many shapes and bones at once for one element of a model's text. Holds no state.</summary>
public abstract class SculptureFeature
{
    public abstract void Add(SculptureElement element, Sculpture sculpture);

    /// <summary>Runs once all other elements of the model are there.</summary>
    public virtual void Finish(Sculpture sculpture)
    {
    }
}

/// <summary>Names the element that a feature takes care of.</summary>
public sealed class SculptureFeatureAttribute(string element) : ClassAttribute<SculptureFeature, string>(element);
