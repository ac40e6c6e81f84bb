namespace Game.Match.Rulesets;

/// <summary>The rules of the running match, found by their types.</summary>
public sealed class RulesCollection
{
    private readonly OrderedDictionary<Type, Rules> _components = [];

    /// <summary>Every registration; rules with several types appear once for each.</summary>
    public List<Rules> RulesList => [.. _components.Values];

    /// <summary>Starts a list of rules in its order, in place of the present ones.</summary>
    public void InitializeFromList(IEnumerable<Rules> rules)
    {
        Clear();
        foreach (var component in rules)
            AddRulesComponent(component);
    }

    /// <summary>Starts rules and registers them under their own type and those above it.</summary>
    public void AddRulesComponent(Rules component)
    {
        component.Initialize();
        for (var type = component.GetType(); type != typeof(Rules); type = type.BaseType!)
            _components[type] = component;
    }

    public T? GetRulesComponent<T>() where T : Rules => _components.TryGetValue(typeof(T), out var found) ? (T)found : null;

    /// <summary>The rules of a type whose name the server sent.</summary>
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
