using System.Runtime.InteropServices;

namespace Game.Match.Visibility;

/// <remarks>Areas are counted, because their volumes overlap: a character has left one only when it has left all its volumes.</remarks>
public partial class VisibilityController
{
    private const float IdleRadius = 0.3f;

    private static readonly int Types = Enum.GetValues<VisibilityType>().Length;

    private readonly OrderedDictionary<int, (VisibilityConfig Config, int Count)> _configs = [];
    private readonly int[] _typeDicCounter = new int[Types];
    private readonly float[] _visibilityCurrentRadius = new float[Types];

    /// <summary>Areas of these types never hide the character.</summary>
    [Field] private List<VisibilityType> _ignoreTypes = [];

    /// <summary>How far the character sees in areas of a type.</summary>
    [Field] private List<VisibilityRadius> _visibilityRadius = [];

    [Field] private List<VisibilityConfig> _initialConfigs = [];

    public bool HasType(VisibilityType type) => _typeDicCounter[(int)type] > 0;

    public bool HasConfig(int id) => _configs.ContainsKey(id);

    /// <summary>The first area of a type that the character is in.</summary>
    public VisibilityConfig? GetConfig(VisibilityType type)
    {
        if (!HasType(type))
            return null;

        for (var i = 0; i < _configs.Count; i++)
        {
            if (_configs.GetAt(i).Value.Config is var config && config.Type == type)
                return config;
        }

        return null;
    }

    /// <summary>The character enters an area, or one more of its volumes.</summary>
    public void InjectConfiguration(VisibilityConfig config)
    {
        var count = 0;
        if (_configs.TryGetValue(config.Id, out var held))
            count = held.Count;
        else if (_ignoreTypes.Contains(config.Type))
            return;

        _configs[config.Id] = (config, count + 1);
        _typeDicCounter[(int)config.Type]++;
    }

    /// <summary>The character leaves an area, or one of its volumes.</summary>
    public void RemoveConfiguration(int id)
    {
        if (!_configs.TryGetValue(id, out var held))
            return;

        _typeDicCounter[(int)held.Config.Type]--;
        if (held.Count > 1)
            _configs[id] = held with { Count = held.Count - 1 };
        else
            _configs.Remove(id);
    }

    /// <summary>Takes the character out of all areas, as when it is put somewhere else.</summary>
    public void ResetAllConfigs()
    {
        _configs.Clear();
        Array.Clear(_typeDicCounter);
        InjectInitialConfigs();
    }

    /// <summary>How far the character can see in areas of a type; 0 when it has no sight for them.</summary>
    public float GetRawVisibilityRadius(VisibilityType type)
    {
        var index = FindRadius(type);
        var radius = index < 0 ? 0 : _visibilityRadius[index].Radius;
        return type == VisibilityType.Grass ? GetGrassRadiusWithAddition(radius) : radius;
    }

    /// <summary>How far it sees there now: sight opens and closes over some ticks.</summary>
    public float GetCurrentVisibilityRadius(VisibilityType type) => _visibilityCurrentRadius[(int)type];

    public void InsertOrUpdateRadiusOfType(VisibilityType type, float radius)
    {
        var index = FindRadius(type);
        if (index < 0)
            _visibilityRadius.Add(new VisibilityRadius { Type = type, Radius = radius });
        else
            CollectionsMarshal.AsSpan(_visibilityRadius)[index].Radius = radius;
    }

    /// <summary>Sets the present sight at once.</summary>
    public void UpdateActualVisibilityRadius(VisibilityType type, float radius)
    {
        if (FindRadius(type) >= 0)
            _visibilityCurrentRadius[(int)type] = radius;
    }

    public float GetGrassRadiusWithAddition(float radius) => radius * (1 + AdditionalGrassVisibilityPercentage);

    /// <summary>On the server, lets the character see farther in grass by a part of its radius.</summary>
    public void IncrementGrassVisibilityPercentage(float fraction)
    {
        if (ServerOnly())
            AdditionalGrassVisibilityPercentage += fraction;
    }

    private int FindRadius(VisibilityType type)
    {
        for (var i = 0; i < _visibilityRadius.Count; i++)
        {
            if (_visibilityRadius[i].Type == type)
                return i;
        }

        return -1;
    }

    private void InjectInitialConfigs()
    {
        foreach (var config in _initialConfigs)
            InjectConfiguration(config);
    }

    private void SmoothRadii()
    {
        foreach (var entry in _visibilityRadius)
        {
            var type = entry.Type;
            var target = HasType(type) ? GetRawVisibilityRadius(type) : IdleRadius;
            ref var current = ref _visibilityCurrentRadius[(int)type];
            current += (type == VisibilityType.GiraffeSpecial ? 0.15f : 0.3f) * (target - current);
        }
    }
}
