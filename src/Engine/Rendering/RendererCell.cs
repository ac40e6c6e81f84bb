namespace Engine.Rendering;

/// <summary>A group of renderers that a camera can cull with one test.</summary>
internal sealed class RendererCell
{
    /// <summary>The renderers, in no particular order.</summary>
    public List<Renderer> Members { get; } = [];

    /// <summary>Encloses all members that were added with bounds. It does not shrink when members leave, until the cell is empty.</summary>
    public Bounds Bounds { get; private set; }

    public void Add(Renderer renderer, in Bounds bounds)
    {
        Bounds = Members.Count == 0 ? bounds : Bounds.Encapsulate(bounds);
        Add(renderer);
    }

    /// <summary>Adds a renderer that is culled individually, so that its bounds need not be computed yet.</summary>
    public void Add(Renderer renderer)
    {
        (renderer.Cell, renderer.Slot) = (this, Members.Count);
        Members.Add(renderer);
    }

    public void Remove(Renderer renderer)
    {
        var last = Members[^1];
        Members[renderer.Slot] = last;
        last.Slot = renderer.Slot;
        Members.RemoveAt(Members.Count - 1);
        renderer.Cell = null;
    }
}
