/*
 * Updates a template in place from a newly loaded one, so that references to it stay valid.
 * TakeOver first gives both trees the same components and children in the same order, and pairs
 * them in one CopyContext. Only then does CopyTreeFields copy the values, because it matches both
 * trees by index.
 */
namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// Takes over the content of a reloaded template, but stays the same object, and keeps the components and children that both have.
    /// </summary>
    internal void TakeOver(SceneObject fresh)
    {
        var context = new CopyContext();
        TakeOverTree(fresh, context);
        fresh.CopyTreeFields(this, context);
    }

    private void TakeOverTree(SceneObject fresh, CopyContext context)
    {
        context.Pair(fresh, this);
        (_tag, _layer) = (fresh._tag, fresh._layer);
        // This comes before the list is emptied, because ReplaceTransform writes to its first
        // slot.
        if (Transform.GetType() != fresh.Transform.GetType())
            ReplaceTransform((Transform)fresh.Transform.CreateSame());

        var spare = _components.ToList();
        _components.Clear();
        foreach (var wanted in fresh._components)
        {
            // A match leaves the spare list, so two components of one type are matched in their
            // order.
            var kept = spare.Find(candidate => candidate.GetType() == wanted.GetType());
            if (kept != null)
                spare.Remove(kept);
            else
                (kept = (Component)wanted.CreateSame()).Attach(this);

            _components.Add(kept);
            context.Pair(wanted, kept);
        }

        foreach (var surplus in spare)
            surplus.DestroyComponent();

        ComponentVersion++;
        TakeOverChildren(fresh, context);
        SetActive(fresh.ActiveSelf);
    }

    private void TakeOverChildren(SceneObject fresh, CopyContext context)
    {
        var spare = Transform.Children.ToList();
        for (var i = 0; i < fresh.Transform.ChildCount; i++)
        {
            var wanted = fresh.Transform.GetChild(i).SceneObject;
            // Children match by name: a renamed one is created anew, and its old object is
            // destroyed below.
            var kept = spare.Find(candidate => candidate.SceneObject.Name == wanted.Name)?.SceneObject ?? CreateTemplate(wanted.Name, this);
            spare.Remove(kept.Transform);
            kept.Transform.SiblingIndex = i;
            kept.TakeOverTree(wanted, context);
        }

        foreach (var surplus in spare)
            surplus.SceneObject.DestroyNow();
    }
}
