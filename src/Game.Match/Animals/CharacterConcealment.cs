using Engine.Rendering;

namespace Game.Match.Animals;

/// <summary>Draws an animal more or less see-through.</summary>
internal sealed class CharacterConcealment(SceneObject body)
{
    private static readonly int Concealment = ShaderProperty.ToId("_Concealment");

    private readonly Renderer[] _renderers = body.GetComponentsInChildren<Renderer>(includeInactive: true);
    private readonly MaterialPropertyBlock _values = new();
    private float _opacity = 1;

    public void SetOpacity(float opacity)
    {
        if (_opacity == opacity)
            return;

        _opacity = opacity;
        foreach (var renderer in _renderers)
        {
            renderer.Enabled = opacity > 0;
            renderer.GetPropertyBlock(_values);
            _values.SetFloat(Concealment, opacity);
            renderer.SetPropertyBlock(_values);
        }
    }
}
