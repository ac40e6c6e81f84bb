/*
 * Changes the look of a graphic by handing it a modified copy of its material. UISprite builds the
 * copy in GetModifiedMaterial, writes the shine and stripe settings into it, and then updates only
 * the offsets in each Update. Its settings and the copy have to stay in step, so RefreshMaterial
 * marks the graphic's material as dirty to have it built again. UISpritePan follows the same path,
 * but moves the main texture.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Draws a moving shine or stripes over the graphic of the same element.</summary>
public sealed partial class UISprite : Behaviour, IMaterialModifier
{
    private static readonly UIPattern Shine = new("Shine", "USE_SHINE");
    private static readonly UIPattern Stripe = new("Stripe", "USE_STRIPE");

    [Field] public partial bool ShineEnabled { get; set; } = true;
    [Field] public partial UIPatternShape? ShineShape { get; set; }
    [Field] public partial UIPatternColors? ShineColors { get; set; }
    [Field] public partial bool StripeEnabled { get; set; }
    [Field] public partial UIPatternShape? StripeShape { get; set; }
    [Field] public partial UIPatternColors? StripeColors { get; set; }

    [Field] private Vector2 _shineOffset;
    [Field] private Vector2 _stripeOffset;

    /// <summary>Keeps the pattern's position in the world while the graphic moves.</summary>
    [Field] private bool _shineWorldSpace;
    [Field] private bool _stripeWorldSpace;

    private Material? _material;

    public Material GetModifiedMaterial(Material baseMaterial)
    {
        if (!IsActiveAndEnabled || (!ShineEnabled && !StripeEnabled))
            return baseMaterial;

        // Starting again from the base material matters because Apply only switches keywords on: a
        // pattern that has been disabled since would otherwise stay in the reused copy.
        if (_material.Exists())
            _material.CopyFrom(baseMaterial);
        else
            _material = new Material(baseMaterial);

        if (ShineEnabled)
            Shine.Apply(_material, ShineShape, ShineColors);
        if (StripeEnabled)
            Stripe.Apply(_material, StripeShape, StripeColors);

        FollowPlace(_material);
        return _material;
    }

    public void RefreshMaterial()
    {
        if (TryGetComponent<Graphic>(out var graphic))
            graphic.SetMaterialDirty();
    }

    private void OnFieldChanged() => RefreshMaterial();

    protected override void OnEnable() => RefreshMaterial();

    /// <summary>
    /// The rebuild that this asks for finds the component inactive and gets the plain base material
    /// back.
    /// </summary>
    protected override void OnDisable() => RefreshMaterial();

    protected override void Update()
    {
        // There is no copy until the graphic has asked for one with a pattern enabled.
        if (_material.Exists())
            FollowPlace(_material);
    }

    private void FollowPlace(Material material)
    {
        // With an offset of (10, 0) and the object at (300, 50), the material gets (-290, -50), or
        // the plain (10, 0) if the world space flag is set.
        var place = Transform.Position.AsVector2();
        if (ShineEnabled)
            Shine.SetOffset(material, _shineOffset - (_shineWorldSpace ? Vector2.Zero : place));
        if (StripeEnabled)
            Stripe.SetOffset(material, _stripeOffset - (_stripeWorldSpace ? Vector2.Zero : place));
    }
}

/// <summary>Scrolls the picture of an image, one whole turn per second.</summary>
public sealed partial class UISpritePan : Behaviour, IMaterialModifier
{
    private static readonly int Placement = ShaderProperty.ToId("_MainTex_ST");

    [Field] private Vector2 _speed = Vector2.UnitX;

    private Material? _material;

    public Material GetModifiedMaterial(Material baseMaterial) => _material = new Material(baseMaterial);

    protected override void Update()
    {
        // Only the fraction of the current second counts, so the offset stays small however long
        // the program runs: at 12.25 seconds a speed of (1, 0) gives (0.25, 0).
        var now = Runtime.Current.Time.Now;
        if (_material.Exists())
            _material.SetVector(Placement, new Vector4(Vector2.One, _speed.X * (float)(now - Math.Floor(now)), _speed.Y * (float)(now - Math.Floor(now))));
    }
}
