/*
 * Measures how much longer the program's decoding takes than a reader with no checks at all.
 * Compare serializes a sample, makes sure that the bare reader understands the bytes, and times
 * both on them in turn. BareReader builds its readers at run time: Of emits one method for a type,
 * WriteRecord and WriteList fill its body, and WriteValue goes back to Of for nested types. All
 * emitted code shares one convention: argument 0 is a reference to the reader, which moves on
 * through the bytes.
 */
using System.Diagnostics;
using System.Reflection;
using System.Reflection.Emit;
using MessagePack;
using Orvane.Protocol.Tests;

namespace Orvane.Bench;

/// <summary>Decoding against the library's bare reader that writes the same values into the same records, without a check.</summary>
internal static class DecodeBench
{
    private const int Rounds = 200;

    public static void Run()
    {
        Compare("logon", Samples.Logon());
        Compare("levels", Samples.Levels());
        Compare("rules", Samples.Rules());
    }

    private static void Compare<T>(string name, T sample) where T : class
    {
        var bytes = SerializerExtension.Serialize(sample);
        var bare = BareReader.For<T>();
        // A reader that mixed up values would make the ratio meaningless, so what it read must
        // serialize to the same bytes again.
        if (!SerializerExtension.Serialize(bare(bytes)).AsSpan().SequenceEqual(bytes)) throw new InvalidDataException($"The bare reader reads {name} wrongly.");

        // Until the runtime has compiled the tested code as well as it can.
        for (var start = Stopwatch.StartNew(); start.ElapsedMilliseconds < 600;) SerializerExtension.Deserialize<T>(bytes);
        var (whole, walk) = Figures.Medians(Rounds, () => SerializerExtension.Deserialize<T>(bytes), () => bare(bytes));
        Figures.Print($"decode.{name}-ms", whole);
        // A ratio of 3 means three times the bare reader's time; it depends less on the machine
        // than the milliseconds do.
        Figures.Print($"decode.{name}-ratio", whole / walk);
        if (name == "logon") Figures.Print("decode.ratio", whole / walk);
    }
}

/// <summary>For each record, the code that one would write by hand to read it: no options, no limits, no missing members.</summary>
internal static class BareReader
{
    /// <summary>
    /// Func can't pass its argument by reference, and a copied reader would not move the caller's
    /// position.
    /// </summary>
    private delegate T Walk<out T>(ref MessagePackReader reader);

    /// <summary>
    /// Holds methods from the moment they are declared, so an entry may still be without its body
    /// while Of is at work.
    /// </summary>
    private static readonly Dictionary<Type, MethodInfo> methods = [];

    public static Func<byte[], T> For<T>() where T : class
    {
        // Of has emitted the nested types as well when it returns; creating the delegate completes
        // the method.
        var walk = ((DynamicMethod)Of(typeof(T))).CreateDelegate<Walk<T>>();
        return bytes =>
        {
            var reader = new MessagePackReader(bytes);
            return walk(ref reader);
        };
    }

    private static MethodInfo Of(Type type)
    {
        if (methods.TryGetValue(type, out var known)) return known;

        var method = new DynamicMethod("Read" + type.Name, type, [typeof(MessagePackReader).MakeByRefType()], typeof(BareReader).Module, skipVisibility: true);
        // Entered before the body is written: a record that contains its own type finds this entry
        // and emits a call, instead of descending without end.
        methods[type] = method;
        var code = method.GetILGenerator();
        var there = code.DefineLabel();
        // TryReadNil consumes a nil and the method returns null; otherwise the reader stays where
        // it is and the body follows.
        Call(code, nameof(MessagePackReader.TryReadNil));
        code.Emit(OpCodes.Brfalse, there);
        code.Emit(OpCodes.Ldnull);
        code.Emit(OpCodes.Ret);
        code.MarkLabel(there);
        if (type.IsGenericType) WriteList(code, type);
        else WriteRecord(code, type);
        code.Emit(OpCodes.Ret);
        return method;
    }

    private static void WriteRecord(ILGenerator code, Type type)
    {
        Call(code, nameof(MessagePackReader.ReadArrayHeader));
        code.Emit(OpCodes.Pop);
        code.Emit(OpCodes.Newobj, type.GetConstructor(Type.EmptyTypes)!);
        // The length was thrown away, so the values are simply matched by order: the keys must run
        // without gaps, and each must have its value in the bytes.
        foreach (var property in type.GetProperties().Where(one => one.GetCustomAttribute<KeyAttribute>() is not null).OrderBy(one => one.GetCustomAttribute<KeyAttribute>()!.IntKey))
        {
            // The setter uses up this second reference; the first stays on the stack as the return
            // value.
            code.Emit(OpCodes.Dup);
            WriteValue(code, property.PropertyType);
            code.Emit(OpCodes.Callvirt, property.SetMethod!);
        }
    }

    /// <summary>
    /// Every generic type ends up here, so it needs a constructor that takes a capacity and an Add
    /// that returns nothing.
    /// </summary>
    private static void WriteList(ILGenerator code, Type type)
    {
        var left = code.DeclareLocal(typeof(int));
        var (next, end) = (code.DefineLabel(), code.DefineLabel());
        Call(code, nameof(MessagePackReader.ReadArrayHeader));
        code.Emit(OpCodes.Stloc, left);
        code.Emit(OpCodes.Ldloc, left);
        code.Emit(OpCodes.Newobj, type.GetConstructor([typeof(int)])!);
        // The list stays on the stack from turn to turn while the counter runs down: for two
        // elements it is 2, then 1, and at 0 the loop is left.
        code.MarkLabel(next);
        code.Emit(OpCodes.Ldloc, left);
        code.Emit(OpCodes.Brfalse, end);
        code.Emit(OpCodes.Dup);
        WriteValue(code, type.GetGenericArguments()[0]);
        code.Emit(OpCodes.Callvirt, type.GetMethod("Add")!);
        code.Emit(OpCodes.Ldloc, left);
        code.Emit(OpCodes.Ldc_I4_1);
        code.Emit(OpCodes.Sub);
        code.Emit(OpCodes.Stloc, left);
        code.Emit(OpCodes.Br, next);
        code.MarkLabel(end);
    }

    private static void WriteValue(ILGenerator code, Type type)
    {
        if (type == typeof(string)) Call(code, nameof(MessagePackReader.ReadString));
        else if (type.IsValueType) Call(code, "Read" + type.Name);
        else
        {
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(OpCodes.Call, Of(type));
        }
    }

    private static void Call(ILGenerator code, string method)
    {
        code.Emit(OpCodes.Ldarg_0);
        // Throws while the reader is being built, not in the middle of a measurement.
        code.Emit(OpCodes.Call, typeof(MessagePackReader).GetMethod(method, Type.EmptyTypes) ?? throw new NotSupportedException(method));
    }
}
