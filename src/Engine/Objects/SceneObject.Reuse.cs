namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>The template of this copy, if the object can be reused after its destruction.</summary>
    private SceneObject? _template;

    /// <summary>Components that were attached after the object was created, and can be reused.</summary>
    private List<Component>? _spare;

    /// <summary>Components of the copy that were destroyed before the object itself.</summary>
    private List<Component>? _lost;

    /// <summary>
    /// Creates copies of this template in advance, if they are <see cref="ReusableAttribute">reusable</see>, so that the next ones need
    /// neither time nor memory.
    /// </summary>
    public void PrepareCopies(int count)
    {
        if (!CanCopiesBeReused())
            return;

        for (; count > 0; count--)
            Runtime.Current.Scenes.Reserve.Keep(Copy(asTemplate: false), this, isKnown: false);
    }

    /// <summary>Takes a destroyed copy of this template from the pool and resets it; null when there is none.</summary>
    private SceneObject? Revive(ObjectReserve reserve)
    {
        // The template may have been edited since the copy was made.
        if (reserve.Take(this) is not { } copy || !copy.IsLike(this))
            return null;

        using var copies = CopyContext.Begin();
        StartTreeOver(copy, reserve, copies);
        CopyTreeFields(copy, copies);
        return copy;
    }

    /// <summary>Resets a destroyed copy and everything below it to the state of a new copy.</summary>
    private void StartTreeOver(SceneObject copy, ObjectReserve reserve, CopyContext copies)
    {
        copy.LiveAgain();
        copy._isLeaving = false;
        copy.LayerChanged = null;
        (copy.Name, copy._tag, copy._layer, copy.Scene) = (Name, _tag, _layer, Runtime.Current.Scenes.Active);
        (copy.ActiveSelf, copy.ActiveInHierarchy) = (ActiveSelf, false);
        copy.PutAside(_components.Count);
        copies.Pair(this, copy);
        for (var i = 0; i < _components.Count; i++)
        {
            // The initial values come from an unused component, because calls on the template's own component may have changed its state.
            copy._components[i].StartOver(reserve.Fresh(_components[i]));
            copies.Pair(_components[i], copy._components[i]);
        }

        copy.Transform.KeepChildren(Transform.ChildCount);
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.StartTreeOver(copy.Transform.GetChild(i).SceneObject, reserve, copies);
    }

    /// <summary>Puts the destroyed object into the pool of its template, if all of its components are reusable.</summary>
    private void OfferForReuse()
    {
        // Callbacks of the destruction may destroy the object a second time, but it must enter the pool only once.
        if (!IsDestroyed || _template is not { } template)
            return;

        _template = null;
        if (!template.Exists())
            return;

        Regain(template);
        if (IsLike(template))
            Runtime.Current.Scenes.Reserve.Keep(this, template, isKnown: true);
    }

    /// <summary>Puts components that were destroyed before the object back into their places.</summary>
    private void Regain(SceneObject template)
    {
        if (_lost == null)
            return;

        ComponentVersion++;
        for (var i = 0; i < template._components.Count && _lost.Count > 0; i++)
        {
            var type = template._components[i].GetType();
            if (i < _components.Count && _components[i].GetType() == type)
                continue;

            var place = 0;
            while (place < _lost.Count && _lost[place].GetType() != type)
                place++;

            if (place == _lost.Count)
                break;

            _components.Insert(i, _lost[place]);
            _lost.RemoveAt(place);
        }

        _lost.Clear();
    }

    /// <summary>
    /// Whether the object still has all components and children of a template, all of them reusable; additional ones are ignored.
    /// </summary>
    private bool IsLike(SceneObject template)
    {
        if (_components.Count < template._components.Count || Transform.ChildCount < template.Transform.ChildCount)
            return false;

        for (var i = 0; i < template._components.Count; i++)
        {
            if (!_components[i].IsReusable || _components[i].GetType() != template._components[i].GetType())
                return false;
        }

        for (var i = 0; i < template.Transform.ChildCount; i++)
        {
            if (!Transform.GetChild(i).SceneObject.IsLike(template.Transform.GetChild(i).SceneObject))
                return false;
        }

        return true;
    }

    private bool CanCopiesBeReused()
    {
        foreach (var component in _components)
        {
            if (!component.IsReusable)
                return false;
        }

        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (!Transform.GetChild(i).SceneObject.CanCopiesBeReused())
                return false;
        }

        return true;
    }

    private void PutAside(int from)
    {
        if (_components.Count == from)
            return;

        ComponentVersion++;
        for (var i = from; i < _components.Count; i++)
        {
            if (_components[i].IsReusable)
                (_spare ??= []).Add(_components[i]);
        }

        _components.RemoveRange(from, _components.Count - from);
    }

    /// <summary>Takes and resets a component that was attached when the object was used before; null when there is none of this type.</summary>
    private Component? TakeSpare(Type type)
    {
        if (_spare == null)
            return null;

        for (var i = 0; i < _spare.Count; i++)
        {
            if (_spare[i].GetType() != type)
                continue;

            var spare = _spare[i];
            _spare.RemoveAt(i);
            using var copies = CopyContext.Begin();
            var fresh = Runtime.Current.Scenes.Reserve.Fresh(spare);
            spare.StartOver(fresh);
            spare.CopyFields(fresh, copies);
            return spare;
        }

        return null;
    }
}
