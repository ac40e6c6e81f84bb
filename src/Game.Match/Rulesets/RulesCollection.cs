namespace Game.Match.Rulesets;

/// <summary>The rules of the running match, found by their types.</summary>
public sealed class RulesCollection
{
    private readonly OrderedDictionary<Type, Rules> _components = [];

    /// <summary>All registrations. Rules that are registered under several types appear once for each.</summary>
    public List<Rules> RulesList => [.. _components.Values];

    /// <summary>Replaces the present rules, and initialises the new ones in their order.</summary>
    public void InitializeFromList(IEnumerable<Rules> rules)
    {
        Clear();
        foreach (var component in rules)
            AddRulesComponent(component);
    }

    /// <summary>Initialises rules, and registers them under their type and its base types.</summary>
    public void AddRulesComponent(Rules component)
    {
        component.Initialize();
        for (var type = component.GetType(); type != typeof(Rules); type = type.BaseType!)
            _components[type] = component;
    }

    public T? GetRulesComponent<T>() where T : Rules => _components.TryGetValue(typeof(T), out var found) ? (T)found : null;

    /// <summary>Finds rules by the type name that the server has sent.</summary>
    public Rules? GetRulesComponent(string typeName)
    {
        foreach (var (type, rules) in _components)
        {
            if (type.Name == typeName)
                return rules;
        }

        return null;
    }

    public void Clear()
    {
        foreach (var rules in _components.Values)
            rules.Cleanup();

        _components.Clear();
    }
}
