/*
 * Blends the values of the weighted clips and writes the result to one property of the target.
 * OnStart must run before the first Mix, because it reads the value that fills up whatever weight
 * the clips leave free. All properties travel as a Vector3, which Read packs and Write unpacks by
 * the same Property.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Animation;

/// <summary>Animates one property of an object by curves; before the first clip the property keeps its original value.</summary>
public sealed partial class PropertyTrack : TimelineTrack
{
    [Field] public AnimatedProperty Property { get; set; }

    /// <summary>
    /// The property's value at the start, in the layout of Read. It is not read again in Mix, which
    /// would otherwise blend with its own last result.
    /// </summary>
    private Vector3 _rest;

    public override bool Accepts(TimelineClip clip) => clip is PropertyClip;

    protected internal override bool Holds => true;

    protected internal override void OnStart(TimelineDirector director, EngineObject? target) => _rest = Read(target);

    protected internal override void Mix(TimelineDirector director, EngineObject? target)
    {
        var (sum, weight) = (Vector3.Zero, 0f);
        foreach (var clip in Clips)
        {
            if (clip is not PropertyClip { Weight: > 0 } change)
                continue;

            sum += change.Value * change.Weight;
            weight += change.Weight;
        }

        // Below a total weight of 1 the start value takes the remainder: value 8 at weight 0.25
        // over a start value of 4 gives 2 + 3 = 5. Above 1 the sum is divided by the weight, so
        // overlapping clips give their mean.
        Write(target, weight > 1 ? sum / weight : sum + _rest * (1 - weight));
    }

    /// <summary>
    /// Fill and opacity are single numbers copied to X, Y and Z, of which Write uses X. Without a
    /// fitting component they read as 1, and positions, angles and sizes as zero.
    /// </summary>
    private Vector3 Read(EngineObject? target) => Property switch
    {
        AnimatedProperty.Position => TimelineDirector.As<Transform>(target)?.LocalPosition ?? default,
        AnimatedProperty.Rotation => TimelineDirector.As<Transform>(target)?.LocalEulerAngles ?? default,
        AnimatedProperty.Scale => TimelineDirector.As<Transform>(target)?.LocalScale ?? default,
        AnimatedProperty.AnchoredPosition => new Vector3(TimelineDirector.As<RectTransform>(target)?.AnchoredPosition ?? default, 0),
        AnimatedProperty.SizeDelta => new Vector3(TimelineDirector.As<RectTransform>(target)?.SizeDelta ?? default, 0),
        AnimatedProperty.Color when TimelineDirector.As<Graphic>(target) is { Color: var color } => new Vector3(color.R, color.G, color.B),
        AnimatedProperty.Fill => new Vector3(TimelineDirector.As<Image>(target)?.FillAmount ?? 1),
        _ => new Vector3(TimelineDirector.As<CanvasGroup>(target)?.Alpha ?? TimelineDirector.As<Graphic>(target)?.Color.A ?? 1),
    };

    private void Write(EngineObject? target, Vector3 value)
    {
        if (TimelineDirector.As<Transform>(target) is not { } transform)
            return;

        // The guards look for the component that the property needs; if the target has none, no
        // case matches and nothing is written.
        switch (Property)
        {
            case AnimatedProperty.Position:
                transform.LocalPosition = value;
                break;
            case AnimatedProperty.Rotation:
                transform.LocalEulerAngles = value;
                break;
            case AnimatedProperty.Scale:
                transform.LocalScale = value;
                break;
            case AnimatedProperty.AnchoredPosition when transform is RectTransform rectangle:
                rectangle.AnchoredPosition = new Vector2(value.X, value.Y);
                break;
            case AnimatedProperty.SizeDelta when transform is RectTransform rectangle:
                rectangle.SizeDelta = new Vector2(value.X, value.Y);
                break;
            // Comes before the graphic's case, so that a canvas group takes precedence, as it does
            // in Read.
            case AnimatedProperty.Alpha when transform.GetComponent<CanvasGroup>() is { } group:
                group.Alpha = value.X;
                break;
            case AnimatedProperty.Alpha when transform.GetComponent<Graphic>() is { } graphic:
                graphic.Color = graphic.Color with { A = value.X };
                break;
            case AnimatedProperty.Color when transform.GetComponent<Graphic>() is { } graphic:
                // Takes the present opacity rather than the one at the start, so a track for Alpha
                // can change the same graphic.
                graphic.Color = new Color(value.X, value.Y, value.Z, graphic.Color.A);
                break;
            case AnimatedProperty.Fill when transform.GetComponent<Image>() is { } image:
                image.FillAmount = value.X;
                break;
        }
    }
}
