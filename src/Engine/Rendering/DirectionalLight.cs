namespace Engine.Rendering;

/// <summary>The sun: shines along its forward direction on everything.</summary>
public sealed partial class DirectionalLight : Component
{
    [Field] private Color _color = Color.White;
    [Field] private float _intensity = 1;
    [Field] private bool _castsShadows = true;

    public Color Color
    {
        get => _color;
        set => _color = value;
    }

    public float Intensity
    {
        get => _intensity;
        set => _intensity = value;
    }

    public bool CastsShadows
    {
        get => _castsShadows;
        set => _castsShadows = value;
    }

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        var lights = Runtime.Current.Get<RenderSystem>().Lights;
        if (on)
            lights.Add(this);
        else
            lights.Remove(this);
    }
}
