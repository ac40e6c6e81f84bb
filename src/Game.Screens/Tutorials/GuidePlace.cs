using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>A reference to an element of any screen, by its id or directly.</summary>
public readonly record struct GuidePlace(string Id, Component? Element)
{
    public static implicit operator GuidePlace(string id) => new(id, null);
    public static implicit operator GuidePlace(Component element) => new("", element);

    /// <summary>Returns the visible element. An id is searched on the screens below the given camera depth, the topmost first.</summary>
    internal RectTransform? Find(float depth)
    {
        if (Element.Exists())
            return Element.SceneObject.ActiveInHierarchy ? Element.Transform as RectTransform : null;

        var (found, foundDepth) = ((RectTransform?)null, float.MinValue);
        foreach (var canvas in Id.Length == 0 ? [] : Runtime.Current.Get<CanvasSystem>().Canvases)
        {
            var camera = canvas.Camera;
            if (!camera.Exists() || !camera.Enabled || camera.Depth >= depth || camera.Depth <= foundDepth || !canvas.IsRoot)
                continue;

            var element = Find(canvas.Transform, Id);
            if (element.Exists())
                (found, foundDepth) = (element, camera.Depth);
        }

        return found;
    }

    /// <summary>Returns the visible element with an id on the given screen.</summary>
    public static RectTransform? FindOn(ViewController screen, string id) =>
        screen.ViewSceneObject is var view && view.Exists() ? Find(view.Transform, id) : null;

    internal static RectTransform? Find(Transform level, string id)
    {
        if (level.SceneObject.Name == id)
            return level as RectTransform;

        for (var i = 0; i < level.ChildCount; i++)
        {
            var child = level.GetChild(i);
            var found = child.SceneObject.ActiveSelf ? Find(child, id) : null;
            if (found.Exists())
                return found;
        }

        return null;
    }
}
