using System.Runtime.InteropServices;

namespace Game.Match.Visibility;

/// <summary>The radii in world units that a character sees in each type of hiding place. They grow and shrink over some ticks.</summary>
internal sealed class SightRadii(VisibilityController visibility)
{
    private const float Idle = 0.3f;

    private readonly float[] _current = new float[Enum.GetValues<VisibilityType>().Length];

    /// <summary>The present radius.</summary>
    public float Current(VisibilityType type) => _current[(int)type];

    /// <summary>The full radius; 0 if the character cannot see into this type of hiding place.</summary>
    public float Full(VisibilityType type)
    {
        var index = Find(type);
        var radius = index < 0 ? 0 : visibility.Radii[index].Radius;
        return type == VisibilityType.Grass ? visibility.GetGrassRadiusWithAddition(radius) : radius;
    }

    /// <summary>The largest of all full radii.</summary>
    public float Farthest
    {
        get
        {
            var farthest = 0f;
            foreach (var entry in visibility.Radii)
                farthest = MathF.Max(farthest, Full(entry.Type));

            return farthest;
        }
    }

    public void Set(VisibilityType type, float radius)
    {
        var index = Find(type);
        if (index < 0)
            visibility.Radii.Add(new VisibilityRadius { Type = type, Radius = radius });
        else
            CollectionsMarshal.AsSpan(visibility.Radii)[index].Radius = radius;
    }

    /// <summary>Sets the present radius at once.</summary>
    public void SetCurrent(VisibilityType type, float radius)
    {
        if (Find(type) >= 0)
            _current[(int)type] = radius;
    }

    public void Clear() => Array.Clear(_current);

    public void Step()
    {
        foreach (var entry in visibility.Radii)
        {
            var type = entry.Type;
            var target = visibility.HasType(type) ? Full(type) : Idle;
            ref var current = ref _current[(int)type];
            current += (type == VisibilityType.GiraffeSpecial ? 0.15f : 0.3f) * (target - current);
        }
    }

    private int Find(VisibilityType type)
    {
        for (var i = 0; i < visibility.Radii.Count; i++)
        {
            if (visibility.Radii[i].Type == type)
                return i;
        }

        return -1;
    }
}
