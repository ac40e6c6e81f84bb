/*
 * Captures the rest pose of one element and shows actions as deviations from it. Per frame,
 * UpdateAction advances a playing action and passes it to Show, which evaluates the enabled
 * channels; SetFirstFrame and UpdateActionClip reach Show without advancing by a frame. The rest
 * pose is shared by all actions run through the same instance, so replacing it affects each of
 * them. It must be taken while the element stands where it should return to.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Applies actions to an element, always relative to its rest pose.</summary>
public sealed partial class UITween_ActionExecution
{
    /// <summary>
    /// Carries the swipe's start from the first swipe frame to the later ones, and is where
    /// ShowMoveTowards composes its result.
    /// </summary>
    private Vector3 _auxPosition;
    private Vector3 _auxLocalPosition;
    private Image? _image;
    private RawImage? _rawImage;
    private Text? _text;
    /// <summary>
    /// Null when the element has a plain Transform; FindSwipeStart then measures nothing.
    /// </summary>
    private RectTransform? _rect;
    private CanvasGroup? _canvasGroup;
    private bool _gotSwipeInfo;
    /// <summary>
    /// Belongs to the instance, not to an action: once one action has renewed the rest pose on its
    /// first play, others with the same option keep that pose.
    /// </summary>
    private bool _restOnFirstPlay;

    public UITween_ActionExecution(SceneObject target) => NewRestTransform(target);

    public SceneObject TargetObject { get; private set; } = null!;
    public Vector3 Position { get; private set; }
    public Vector3 LocalPosition { get; private set; }
    public Vector3 Rotation { get; private set; }
    public Vector3 Scale { get; private set; }
    /// <summary>
    /// One rest colour serves the image, raw image and text alike.
    /// </summary>
    public Color Color { get; private set; }
    public float CanvasAlpha { get; private set; }

    /// <summary>Takes the present pose and colours of an element as its rest pose.</summary>
    public void NewRestTransform(SceneObject target)
    {
        TargetObject = target;
        var transform = target.Transform;
        (Position, LocalPosition, Rotation, Scale) = (transform.Position, transform.LocalPosition, transform.EulerAngles, transform.LocalScale);
        _rect = transform as RectTransform;
        (_image, _rawImage, _text, _canvasGroup) = (
            target.GetComponent<Image>(), target.GetComponent<RawImage>(), target.GetComponent<Text>(), target.GetComponent<CanvasGroup>());
        // The last graphic found decides: text before raw image, raw image before image. With
        // none, Color keeps its value.
        foreach (var graphic in (ReadOnlySpan<Graphic?>)[_image, _rawImage, _text])
        {
            if (graphic.Exists())
                Color = graphic.Color;
        }

        if (_canvasGroup.Exists())
            CanvasAlpha = _canvasGroup.Alpha;
    }

    /// <summary>Advances an action by a frame, and shows it.</summary>
    public void UpdateAction(UITween_Action action)
    {
        if (!action.IsPlaying)
            return;

        // Has to come before Show, which moves the element; otherwise an animated pose would be
        // taken as the rest.
        RestOnFirstPlay(action);
        if (!CanShow(action))
            return;

        action.Update();
        Show(action);
    }

    /// <summary>Shows an action at its present position without advancing it.</summary>
    public void SetFirstFrame(UITween_Action action)
    {
        RestOnFirstPlay(action);
        if (CanShow(action))
            Show(action);
    }

    /// <summary>Shows a point in time of a timeline's clip.</summary>
    /// <param name="repeat">Number of passes of a looping action within the clip.</param>
    public void UpdateActionClip(UITween_Action action, float time, float duration, float repeat)
    {
        if (!action.Effect.Exists())
            return;

        // A clip of 6 seconds with repeat 3 has passes of 2 seconds: time 5 gives 2.5, so a
        // looping action is at 0.5. Without looping it is at 5 / 6. At time 6 the loop is back at
        // 0.
        var passes = time / (duration / repeat);
        action.MoveTo(action.Loop ? passes - MathF.Floor(passes) : time / duration);
        Show(action);
    }

    public void ResetToRest()
    {
        // Position and LocalPosition set the same place, and the assignments run from left to
        // right. LocalPosition therefore decides, which keeps the element in place relative to a
        // parent that has moved.
        var transform = TargetObject.Transform;
        (transform.Position, transform.LocalPosition, transform.EulerAngles, transform.LocalScale) = (Position, LocalPosition, Rotation, Scale);
        Paint(Color);
        if (_canvasGroup.Exists())
            _canvasGroup.Alpha = CanvasAlpha;
    }

    private void RestOnFirstPlay(UITween_Action action)
    {
        if (_restOnFirstPlay || !action.NewRestOnFirstPlay)
            return;

        NewRestTransform(TargetObject);
        _restOnFirstPlay = true;
    }

    private static bool CanShow(UITween_Action action) => action.Effect.Exists() && action.Duration > 0;

    private void Show(UITween_Action action)
    {
        if (!TargetObject.Exists() || !action.Effect.Exists())
            return;

        var effect = action.Effect;
        // A single Moment gives all channels the same time and the same random pick.
        var at = new Moment(action.GetActionTime(), action.GetNormalizedRandom());
        if (effect.Scale)
            ShowScale(effect, at);
        // Move, MoveTowards and Swipe each write the whole position, so the last one enabled, in
        // this order, decides where the element ends up.
        if (effect.Move)
            ShowMove(effect, at);
        if (effect.MoveTowards && action.TargetTransform.Exists())
            ShowMoveTowards(effect, at, action.TargetTransform.Position);
        if (effect.Rotate)
            ShowRotation(effect, at);
        if (effect.Swipe)
            ShowSwipe(effect, at);
        if (effect.Recolor)
            ShowColor(effect, at);
        if (effect.CanvasAlpha && _canvasGroup.Exists())
            _canvasGroup.Alpha = at.Of(effect.CanvasAlphaCurve);
    }

    /// <summary>The position of a play on its curves, and its random choice between them.</summary>
    private readonly record struct Moment(float Time, float Pick)
    {
        public float Of(in MinMaxCurve curve) => curve.Evaluate(Time, Pick);
        public Color Of(in MinMaxGradient gradient) => gradient.Evaluate(Time, Pick);
    }
}
