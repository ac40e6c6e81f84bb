namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>What the object is a copy of, if another one may take its place once it is gone.</summary>
    private SceneObject? _template;

    /// <summary>Components that were attached to the object in its former life.</summary>
    private List<Component>? _spare;

    /// <summary>Components of a copy that went before the object did.</summary>
    private List<Component>? _lost;

    /// <summary>Makes copies of this template in advance, if they are <see cref="ReusableAttribute">reusable</see>, so that the next ones cost neither time nor memory.</summary>
    public void PrepareCopies(int count)
    {
        if (!CanCopiesBeReused())
            return;

        for (; count > 0; count--)
            Runtime.Current.Scenes.Reserve.Keep(Copy(asTemplate: false), this, isKnown: false);
    }

    /// <summary>Makes a destroyed copy of this template a new one.</summary>
    private SceneObject? Revive(ObjectReserve reserve)
    {
        // The template may have been edited since.
        if (reserve.Take(this) is not { } copy || !copy.IsLike(this))
            return null;

        using var copies = CopyContext.Begin();
        StartTreeOver(copy, reserve, copies);
        CopyTreeFields(copy, copies);
        return copy;
    }

    /// <summary>Gives a destroyed copy and everything below it the state from which copies begin.</summary>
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
            // Not the template's own: what that was asked before has left its traces.
            copy._components[i].StartOver(reserve.Fresh(_components[i]));
            copies.Pair(_components[i], copy._components[i]);
        }

        copy.Transform.KeepChildren(Transform.ChildCount);
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.StartTreeOver(copy.Transform.GetChild(i).SceneObject, reserve, copies);
    }

    /// <summary>Lets the next copy of the same template be this object, if all of its parts can start again.</summary>
    private void OfferForReuse()
    {
        // Callbacks of a destruction may destroy the object once more, and it must not become two.
        if (!IsDestroyed || _template is not { } template)
            return;

        _template = null;
        if (!template.Exists())
            return;

        Regain(template);
        if (IsLike(template))
            Runtime.Current.Scenes.Reserve.Keep(this, template, isKnown: true);
    }

    /// <summary>Puts components that went before the object did back into their places.</summary>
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

    /// <summary>The object begins with the parts of a template, all of which can start again; what came to them later does not matter.</summary>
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

    /// <summary>A component of the object's former life that can be a new one now.</summary>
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
