using System.Numerics;
using Engine.Input;

namespace Engine.Ui;

/// <summary>The characters that an input field accepts.</summary>
public enum CharacterSet
{
    All,

    /// <summary>Letters of any script, digits and spaces.</summary>
    LettersAndDigits,
}

/// <summary>A text field, which supports input methods where the system has them.</summary>
/// <remarks>In the style "area", long text wraps into further lines. These line breaks are not part of the text.</remarks>
[Widget(Value = "text")]
public sealed partial class InputField : Selectable, IPointerClickHandler, ISelectHandler, IDeselectHandler, ISubmitHandler, IEditor
{
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial ITextInputDevice? TextInputDevice { get; }
    [Dependency] private partial IClipboard? Clipboard { get; }

    private const float BlinkSeconds = 0.53f;

    [Field] private Text? _textComponent;
    [Field] private Graphic? _placeholder;
    [Field] private RectTransform? _caret;
    [Field] private RectTransform? _selection;
    [Field] private string _text = "";

    /// <summary>The maximum length in UTF-16 units; 0 for no limit.</summary>
    [Field]
    public int CharacterLimit
    {
        get => _editor.Limit;
        set => _editor.Limit = value;
    }

    /// <summary>The characters that players can enter; text that code sets is not restricted.</summary>
    [Field]
    public CharacterSet Accepts
    {
        get => _editor.Accepted;
        set => _editor.Accepted = value;
    }

    /// <summary>Whether typed or pasted letters become capitals, as in codes.</summary>
    [Field]
    public bool Capitalizes
    {
        get => _editor.Capitalizes;
        set => _editor.Capitalizes = value;
    }

    [Field] private bool _isPassword;

    /// <summary>Whether the field takes the keyboard focus as soon as it appears. The first input then replaces the proposed text.</summary>
    [Field] public bool TakesKeyboard { get; set; }

    [Field] public ObjectEvent<string> OnValueChanged { get; private set; } = new();
    [Field] public ObjectEvent<string> OnEndEdit { get; private set; } = new();

    /// <summary>Raised when the player presses the enter key.</summary>
    [Field(Alias = "onSubmit")] public ObjectEvent<string> OnSubmitted { get; private set; } = new();

    private readonly TextEditor _editor = new();
    private bool _proposes;
    private string _shownComposition = "";

    public string Text
    {
        get => _text;
        set => Set(value, tell: true);
    }

    /// <summary>The text that is displayed while the field is empty.</summary>
    [Field]
    public string Hint
    {
        get => _placeholder is Text hint && hint.Exists() ? hint.Value : "";
        set
        {
            if (_placeholder is Text hint && hint.Exists())
                hint.Value = value;
        }
    }

    public bool IsFocused { get; private set; }

    /// <summary>Whether the field has taken the focus by itself, and the player has neither typed nor tapped there since.</summary>
    public bool IsUntouched => _proposes;

    void IEditor.WhenEdited(Action<object?> edited) => OnValueChanged.Add(value => edited(value));

    /// <summary>Changes the text without raising events.</summary>
    public void SetQuietly(string text) => Set(text, tell: false);

    /// <summary>Takes the keyboard focus.</summary>
    /// <param name="selectsAll">Whether the whole text is selected, so that typing replaces it.</param>
    public void ActivateInputField(bool selectsAll = false)
    {
        Events.Select(SceneObject);
        _proposes = selectsAll;
        if (!selectsAll)
            return;

        _editor.SelectAll();
        Show();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!IsFocused || !_textComponent.Exists() || !CanvasPoints.TryFindLocal(_textComponent.RectTransform, pointer.Position, out var point))
            return;

        _proposes = false;
        _editor.MoveTo(IndexAt(_textComponent, point), keepAnchor: false);
    }

    public void OnSelect()
    {
        if (!IsInteractable || IsFocused)
            return;

        IsFocused = true;
        _editor.Begin(_text);
        Input.Typed += Type;
        Input.KeyPressed += Press;
        TextInputDevice?.Start();
        Show();
    }

    public void OnDeselect()
    {
        if (!IsFocused)
            return;

        IsFocused = _proposes = false;
        Input.Typed -= Type;
        Input.KeyPressed -= Press;
        TextInputDevice?.Stop();
        Input.SetComposition("");
        Show();
        OnEndEdit.Invoke(_text);
    }

    public void OnSubmit()
    {
        if (IsFocused && Input.Composition.Length == 0)
            OnSubmitted.Invoke(_text);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Show();
        if (TakesKeyboard)
            ActivateInputField(selectsAll: true);
    }

    protected override void OnDisable()
    {
        // The event system does not reach disabled elements any more.
        if (IsFocused)
        {
            OnDeselect();
            Events.Select(null);
        }

        base.OnDisable();
    }

    protected override void Update()
    {
        if (!IsFocused)
            return;

        if (Input.Composition != _shownComposition)
            Show();

        if (_caret.Exists())
            _caret.SceneObject.SetActive(Runtime.Current.Time.UnscaledNow % (BlinkSeconds * 2) < BlinkSeconds);
    }

    private void Type(string text)
    {
        _editor.Insert(text);
        Apply();
    }

    private void Press(KeyPress press)
    {
        if (press.Key == Key.Escape)
        {
            Events.Select(null);
            return;
        }

        var copiesSecret = _isPassword && press is { Command: true, Key: Key.C or Key.X };
        if (!copiesSecret && (MoveToLine(press) || _editor.Press(press, Clipboard)))
            Apply();
    }

    private void Apply()
    {
        _proposes = false;
        Set(_editor.Text, tell: true);
        Show();
    }

    private void Set(string text, bool tell)
    {
        if (CharacterLimit > 0 && text.Length > CharacterLimit)
            text = text[..TextEditor.WholeLength(text, CharacterLimit)];

        if (_editor.Text != text)
            _editor.Begin(text);
        if (_proposes)
            _editor.SelectAll();

        if (_text == text)
            return;

        _text = text;

        Show();
        if (tell)
            OnValueChanged.Invoke(text);
    }
}
