namespace Engine.Rendering;

/// <summary>Renderers that a camera can cull together.</summary>
internal sealed class RendererCell
{
    /// <summary>In no order.</summary>
    public List<Renderer> Members { get; } = [];

    /// <summary>Holds every member that was added with its bounds; members that leave do not make it smaller until the last one has gone.</summary>
    public Bounds Bounds { get; private set; }

    public void Add(Renderer renderer, in Bounds bounds)
    {
        Bounds = Members.Count == 0 ? bounds : Bounds.Encapsulate(bounds);
        Add(renderer);
    }

    /// <summary>Adds a renderer that is looked at by itself, so that nobody has to measure it yet.</summary>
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
