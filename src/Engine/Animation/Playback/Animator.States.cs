namespace Engine.Animation;

public sealed partial class Animator
{
    public int LayerCount => Controller.Exists() ? Controller.Layers.Length : 0;

    /// <summary>The index of a layer; -1 when the controller lacks it.</summary>
    public int GetLayerIndex(string name)
    {
        for (var i = 0; i < LayerCount; i++)
        {
            if (Controller!.Layers[i].Name == name)
                return i;
        }

        return -1;
    }

    public void SetLayerWeight(int layer, float weight)
    {
        if (LayerAt(layer) is { } found)
            found.Weight = Math.Clamp(weight, 0, 1);
    }

    /// <summary>Changes to a state at once.</summary>
    /// <param name="state">The hash of its name, or of "Layer.State".</param>
    /// <param name="layer">-1 for the first layer that has the state.</param>
    /// <param name="time">The normalised time at which the state starts; null does not restart a state that already plays.</param>
    public void Play(int state, int layer = -1, float? time = null)
    {
        if (FindState(state, layer) is var (found, target))
            found.Play(target, time);
    }

    public void Play(string state, int layer = -1, float? time = null) => Play(HashOf(state), layer, time);

    /// <summary>Cross-fades to a state over some seconds.</summary>
    public void CrossFade(int state, float seconds, int layer = -1, float time = 0)
    {
        if (FindState(state, layer) is var (found, target))
            found.CrossFade(target, seconds, time);
    }

    public void CrossFade(string state, float seconds, int layer = -1, float time = 0) => CrossFade(HashOf(state), seconds, layer, time);

    /// <summary>The state that plays in a layer; during a fade, the state that is being left.</summary>
    public AnimatorStateInfo GetCurrentState(int layer) => LayerAt(layer)?.Current ?? default;

    public bool IsInTransition(int layer) => LayerAt(layer)?.IsFading ?? false;

    /// <summary>How many clips a layer plays at the moment.</summary>
    public int GetClipCount(int layer) => LayerAt(layer)?.ClipCount ?? 0;

    private LayerPlayback? LayerAt(int index)
    {
        BindIfNeeded();
        return index >= 0 && index < _layers.Length ? _layers[index] : null;
    }

    private (LayerPlayback Layer, AnimatorState State)? FindState(int hash, int layer)
    {
        BindIfNeeded();
        for (var i = Math.Max(layer, 0); i < (layer < 0 ? _layers.Length : Math.Min(layer + 1, _layers.Length)); i++)
        {
            if (_layers[i].Layer.Find(hash) is { } state)
                return (_layers[i], state);
        }

        return null;
    }
}
