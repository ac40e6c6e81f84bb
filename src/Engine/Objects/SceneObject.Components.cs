using System.Runtime.InteropServices;

namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>Up to this many components, a search is as fast as a look-up in the cache.</summary>
    private const int FewComponents = 4;

    /// <summary>Cached results of <see cref="GetComponents{T}()"/>, one for each type, with the version for which they are valid.</summary>
    private List<(Array Components, int Version)>? _found;

    /// <summary>Cached results of <see cref="GetComponent{T}()"/>.</summary>
    private List<(Type Type, Component? First)>? _firsts;

    private int _firstsVersion;

    /// <summary>All components, in the order in which they were attached.</summary>
    public IReadOnlyList<Component> Components => _components;

    /// <summary>Changes whenever components are added or removed.</summary>
    public int ComponentVersion { get; private set; }

    public T AddComponent<T>() where T : Component, new() => (T)AddComponent(TakeSpare(typeof(T)) ?? new T());

    public Component AddComponent(Type type) => AddComponent(TakeSpare(type) ?? (Component)Activator.CreateInstance(type)!);

    /// <summary>Attaches a new component; if the object is active, the component awakes inside this call.</summary>
    public Component AddComponent(Component component)
    {
        if (component is Transform transform)
            return ReplaceTransform(transform);

        component.Attach(this);
        _components.Add(component);
        ComponentVersion++;
        if (!IsTemplate && ActiveInHierarchy)
            component.RefreshState();

        return component;
    }

    /// <summary>The first component of a type or interface, disabled ones included.</summary>
    public T? GetComponent<T>() where T : class
    {
        if (_components.Count <= FewComponents || _isLeaving || IsTemplate)
            return FindComponent<T>();

        // Characters have many components, and a search through them takes longer than most calls on the component that is found.
        if (_firstsVersion != ComponentVersion)
        {
            _firstsVersion = ComponentVersion;
            _firsts?.Clear();
        }

        foreach (ref readonly var known in CollectionsMarshal.AsSpan(_firsts ??= []))
        {
            if (known.Type == typeof(T))
                return known.First is { IsDestroyed: true } ? FindComponent<T>() : known.First as T;
        }

        var found = FindComponent<T>();
        _firsts.Add((typeof(T), found as Component));
        return found;
    }

    public Component? GetComponent(Type type)
    {
        foreach (var component in _components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDestroyed)
                return component;
        }

        return null;
    }

    /// <summary>A snapshot of all components of a type or interface, in the order in which they were attached.</summary>
    /// <remarks>The array is cached and shared between callers until a component is added or removed: do not write to it.</remarks>
    public T[] GetComponents<T>() where T : class
    {
        if (_isLeaving)
            return FindComponents<T>();

        _found ??= [];
        foreach (ref var known in CollectionsMarshal.AsSpan(_found))
        {
            if (known.Components.GetType() != typeof(T[]))
                continue;

            if (known.Version != ComponentVersion)
                known = (AreAll((T[])known.Components) ? known.Components : FindComponents<T>(), ComponentVersion);

            return (T[])known.Components;
        }

        var found = FindComponents<T>();
        _found.Add((found, ComponentVersion));
        return found;
    }

    /// <summary>Adds all components of a type or interface to a list.</summary>
    public void GetComponents<T>(List<T> into) where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found && !component.IsDestroyed)
                into.Add(found);
        }
    }

    /// <summary>The first component of a type on this object or below it, depth first; inactive objects only on request.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;

        if (GetComponent<T>() is { } own)
            return own;

        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).SceneObject.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        }

        return null;
    }

    public T[] GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return [.. found];
    }

    public void GetComponentsInChildren<T>(List<T> into, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return;

        GetComponents(into);
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.GetComponentsInChildren(into, includeInactive);
    }

    /// <summary>The nearest component of a type on this object or above it.</summary>
    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class
    {
        for (var level = Transform; level.Exists(); level = level.Parent)
        {
            if ((includeInactive || level.SceneObject.ActiveInHierarchy) && level.SceneObject.GetComponent<T>() is { } found)
                return found;
        }

        return null;
    }

    private T? FindComponent<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found && !component.IsDestroyed)
                return found;
        }

        return null;
    }

    /// <summary>Whether an older result still holds exactly the components of the type.</summary>
    private bool AreAll<T>(T[] known) where T : class
    {
        var count = 0;
        foreach (var component in _components)
        {
            if (component is T && !component.IsDestroyed && (count == known.Length || !ReferenceEquals(known[count++], component)))
                return false;
        }

        return count == known.Length;
    }

    private T[] FindComponents<T>() where T : class
    {
        var count = 0;
        foreach (var component in _components)
            count += component is T && !component.IsDestroyed ? 1 : 0;

        if (count == 0)
            return [];

        var found = new T[count];
        foreach (var component in _components)
        {
            if (component is T one && !component.IsDestroyed)
                found[^count--] = one;
        }

        return found;
    }

    internal void RemoveComponent(Component component)
    {
        component.DestroyComponent();
        if (_components.Remove(component) && _template != null && component.IsReusable)
            (_lost ??= []).Add(component);

        ComponentVersion++;
    }

    private Transform ReplaceTransform(Transform transform)
    {
        var old = Transform;
        transform.Attach(this);
        transform.TakePlaceOf(old);
        Transform = transform;
        _components[0] = transform;
        ComponentVersion++;
        old.DestroyComponent();
        if (!IsTemplate && ActiveInHierarchy)
            transform.RefreshState();

        return transform;
    }
}
