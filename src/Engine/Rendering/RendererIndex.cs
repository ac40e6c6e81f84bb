namespace Engine.Rendering;

/// <summary>
/// Frustum culling: renderers that do not move are grouped into cells, which are mostly culled as a whole; all others are tested one by
/// one.
/// </summary>
internal sealed class RendererIndex
{
    private const float CellSize = 16;

    /// <summary>
    /// The number of frames without movement after which a renderer is put into a cell; a short pause is not worth the effort.
    /// </summary>
    private const int FramesUntilRest = 120;

    private const int ChecksPerFrame = 256;

    private readonly RendererCell _moving = new();
    private readonly Dictionary<(int Column, int Row), RendererCell> _cells = [];
    private readonly List<RendererCell> _inOrder = [];
    private int _next;

    /// <summary>The number of all active renderers.</summary>
    public int Count { get; private set; }

    public void Add(Renderer renderer)
    {
        Count++;
        renderer.RestsSince = int.MaxValue;
        _moving.Add(renderer);
    }

    public void Remove(Renderer renderer)
    {
        Count--;
        renderer.FollowPose(false);
        renderer.Cell!.Remove(renderer);
    }

    /// <summary>Removes a renderer whose bounds changed from its cell.</summary>
    public void Disturb(Renderer renderer)
    {
        if (renderer.Cell == _moving)
            return;

        renderer.FollowPose(false);
        renderer.Cell!.Remove(renderer);
        renderer.RestsSince = int.MaxValue;
        _moving.Add(renderer);
    }

    /// <summary>Checks some of the moving renderers, and puts those that have not moved for a while into cells.</summary>
    public void Settle(int frame)
    {
        var members = _moving.Members;
        for (var checks = Math.Min(ChecksPerFrame, members.Count); checks > 0 && members.Count > 0; checks--)
        {
            _next = (_next + 1) % members.Count;
            var renderer = members[_next];
            var version = renderer.Transform.Version;
            if (renderer.RestsSince > frame || renderer.RestVersion != version)
                (renderer.RestsSince, renderer.RestVersion) = (frame, version);
            else if (frame - renderer.RestsSince >= FramesUntilRest && renderer.KeepsBounds)
                Rest(renderer);
        }
    }

    /// <summary>Adds every renderer of some layers whose bounds touch a volume to a list.</summary>
    public void Find(in ViewVolume volume, LayerMask layers, List<Renderer> found)
    {
        AddFrom(_moving, volume, layers, found);
        foreach (var cell in _inOrder)
        {
            if (cell.Members.Count > 0 && volume.Touches(cell.Bounds))
                AddFrom(cell, volume, layers, found);
        }
    }

    private static void AddFrom(RendererCell cell, in ViewVolume volume, LayerMask layers, List<Renderer> found)
    {
        var members = cell.Members;
        for (var i = 0; i < members.Count; i++)
        {
            // The layer is tested first, because reading the bounds waits for a mesh that is still being made.
            if (layers.Contains(members[i].Layer) && volume.Touches(members[i].Bounds))
                found.Add(members[i]);
        }
    }

    private void Rest(Renderer renderer)
    {
        // A renderer larger than a cell would extend the cell's bounds so far that it is almost always in view.
        var (center, extents) = renderer.Bounds;
        if (MathF.Max(extents.X, extents.Z) > CellSize / 2)
            return;

        var place = ((int)MathF.Floor(center.X / CellSize), (int)MathF.Floor(center.Z / CellSize));
        if (!_cells.TryGetValue(place, out var cell))
        {
            _cells[place] = cell = new RendererCell();
            _inOrder.Add(cell);
        }

        _moving.Remove(renderer);
        cell.Add(renderer, renderer.Bounds);
        renderer.FollowPose(true);
    }
}
