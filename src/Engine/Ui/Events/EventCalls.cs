namespace Engine.Ui;

/// <summary>Sends events to the components of scene objects.</summary>
public static class EventCalls
{
    /// <summary>Calls every active component of a type on one object; false if there is none.</summary>
    public static bool Send<T, TArgument>(SceneObject? target, TArgument argument, Action<T, TArgument> call) where T : class
    {
        if (!target.Exists())
            return false;

        var heard = false;
        // A handler may add or remove components.
        for (var i = 0; target.Exists() && i < target.Components.Count; i++)
        {
            if (target.Components[i] is not T handler || !target.Components[i].IsActiveAndEnabled)
                continue;

            heard = true;
            try
            {
                call(handler, argument);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }

        return heard;
    }

    /// <summary>The nearest object, from here upwards, that handles a type of event.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? start) where T : class
    {
        for (var level = start; level.Exists(); level = Above(level))
        {
            for (var i = 0; i < level.Components.Count; i++)
            {
                if (level.Components[i] is T && level.Components[i].IsActiveAndEnabled)
                    return level;
            }
        }

        return null;
    }

    private static SceneObject? Above(SceneObject level) =>
        level.Transform.Parent.Exists() ? level.Transform.Parent.SceneObject : null;
}
