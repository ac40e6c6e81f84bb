using Engine.Rendering;

namespace Game.Match.Animals;

/// <summary>Draws an animal more or less see-through.</summary>
internal sealed class CharacterConcealment(SceneObject body)
{
    private static readonly int Concealment = ShaderProperty.ToId("_Concealment");
    private static readonly int MixColor = ShaderProperty.ToId("_MixColor");

    private Renderer[] _renderers = body.GetComponentsInChildren<Renderer>(includeInactive: true);
    private readonly MaterialPropertyBlock _values = new();
    private float _opacity = 1;

    public void SetOpacity(float opacity)
    {
        if (_opacity == opacity)
            return;

        _opacity = opacity;
        Apply();
    }

    /// <summary>Covers the animal with a colour, as far as that is opaque.</summary>
    public void Tint(Color color)
    {
        foreach (var renderer in _renderers)
        {
            if (!renderer.Exists())
                continue;

            renderer.GetPropertyBlock(_values);
            _values.SetColor(MixColor, color);
            renderer.SetPropertyBlock(_values);
        }
    }

    /// <summary>Takes in what the animal has got since, such as a weapon.</summary>
    public void Refresh()
    {
        _renderers = body.GetComponentsInChildren<Renderer>(includeInactive: true);
        if (_opacity < 1)
            Apply();
    }

    private void Apply()
    {
        foreach (var renderer in _renderers)
        {
            renderer.Enabled = _opacity > 0;
            renderer.GetPropertyBlock(_values);
            _values.SetFloat(Concealment, _opacity);
            renderer.SetPropertyBlock(_values);
        }
    }
}
