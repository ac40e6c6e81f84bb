using System.Numerics;

namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>True during the destruction, whose callbacks may destroy parents or children a second time.</summary>
    private bool _isLeaving;

    /// <summary>Raised once, after the object was destroyed.</summary>
    internal event Action? Ended;

    /// <summary>Creates an empty template: its components can be configured, but never become active.</summary>
    public static SceneObject CreateTemplate(string name, SceneObject? parent = null)
    {
        var template = new SceneObject(name, new Transform(), isTemplate: true);
        if (parent.Exists())
            template.Transform.SetParent(parent.Transform, keepWorldPose: false);

        return template;
    }

    /// <summary>Creates a copy in the scene. If it is active, its components awake inside this call; their Start runs later.</summary>
    public SceneObject Instantiate(SceneObject? parent = null, bool keepWorldPose = false)
    {
        using var measured = Runtime.Current.Profiler.Measure("Copy", Name);
        return Wake(Copy(), parent, keepWorldPose);
    }

    /// <summary>Creates a copy in the scene at a world position and rotation.</summary>
    public SceneObject Instantiate(Vector3 position, Quaternion rotation, SceneObject? parent = null)
    {
        using var measured = Runtime.Current.Profiler.Measure("Copy", Name);
        var copy = Copy();
        copy.Transform.SetLocalPose(position, rotation);
        return Wake(copy, parent, keepWorldPose: true);
    }

    /// <summary>Creates copies of templates that may refer to each other, as roots of a scene; they awake after all of them exist.</summary>
    internal static void InstantiateTogether(IReadOnlyList<SceneObject> templates, Scene scene)
    {
        using var context = CopyContext.Begin();
        var copies = new SceneObject[templates.Count];
        for (var i = 0; i < copies.Length; i++)
        {
            copies[i] = templates[i].CopyTree(context);
            scene.AddRoot(copies[i]);
        }

        for (var i = 0; i < copies.Length; i++)
            templates[i].CopyTreeFields(copies[i], context);

        foreach (var copy in copies)
            copy.RefreshActivity();
    }

    /// <summary>Destroys the object and everything below it at the end of the frame. It is removed from its parent's children at once.</summary>
    public void Destroy()
    {
        if (IsDestroyed || IsDying)
            return;

        IsDying = true;
        Transform.LeaveSiblings();
        Runtime.Current.Scenes.DestroyLater(this);
    }

    /// <summary>Destroys the object and everything below it inside this call.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed)
            return;

        if (ActiveSelf && !IsTemplate)
            SetActive(false);

        DestroyTree();
        Transform.Detach();
        if (IsTemplate)
            return;

        Scene.RemoveRoot(this);
        OfferForReuse();
    }

    private void DestroyTree()
    {
        if (_isLeaving)
            return;

        _isLeaving = true;
        Transform.ForEachChild(static child => child.SceneObject.DestroyTree());
        for (var i = _components.Count - 1; i > 0; i--)
        {
            // The OnDestroy of one component may remove others.
            if (i < _components.Count)
                _components[i].DestroyComponent();
        }

        IsDestroyed = true;
        IsDying = false;
        Transform.DestroyComponent();
        var ended = Ended;
        Ended = null;
        Guard.Raise(ended);
    }

    private static SceneObject Wake(SceneObject copy, SceneObject? parent, bool keepWorldPose)
    {
        var scenes = Runtime.Current.Scenes;
        if (parent.Exists())
            copy.Transform.SetParent(parent.Transform, keepWorldPose);
        else
            scenes.Active.AddRoot(copy);

        copy.RefreshActivity();
        return copy;
    }

    /// <summary>Copies the template as another template, which can then be changed.</summary>
    /// <param name="type">Replaces the component of this type's base class by one of this type.</param>
    internal SceneObject CopyAsTemplate(Type? type = null) => Copy(asTemplate: true, type);

    private SceneObject Copy()
    {
        if (!CanCopiesBeReused())
            return Copy(asTemplate: false);

        var copy = Revive(Runtime.Current.Scenes.Reserve) ?? Copy(asTemplate: false);
        copy._template = this;
        return copy;
    }

    private SceneObject Copy(bool asTemplate, Type? type = null)
    {
        using var context = CopyContext.Begin();
        var copy = CopyTree(context, asTemplate, type);
        CopyTreeFields(copy, context);
        return copy;
    }

    private SceneObject CopyTree(CopyContext context, bool asTemplate = false, Type? type = null)
    {
        var copy = new SceneObject(Name, (Transform)Transform.CreateSame(), asTemplate)
        {
            _tag = _tag,
            _layer = _layer,
            ActiveSelf = ActiveSelf,
            ActiveInHierarchy = asTemplate && ActiveSelf,
        };
        if (!asTemplate)
            copy.Scene = Runtime.Current.Scenes.Active;

        context.Pair(this, copy);
        context.Pair(Transform, copy.Transform);
        for (var i = 1; i < _components.Count; i++)
        {
            var becomes = type != null && _components[i].GetType() is var own && own != type && own != typeof(Component) && own.IsAssignableFrom(type);
            var component = (Component)(becomes ? ContentTypes.Of(type)!.Create!() : _components[i].CreateSame());
            component.Attach(copy);
            copy._components.Add(component);
            context.Pair(_components[i], component);
        }

        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.CopyTree(context, asTemplate).Transform.SetParent(copy.Transform, keepWorldPose: false);

        return copy;
    }

    private void CopyTreeFields(SceneObject copy, CopyContext context)
    {
        for (var i = 0; i < _components.Count; i++)
            copy._components[i].CopyFields(_components[i], context);

        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.CopyTreeFields(copy.Transform.GetChild(i).SceneObject, context);
    }
}
