/*
 * Copies a tree in passes that must keep their order. CopyTree makes the nodes and empty scripts
 * and notes each original with its copy; CopyScripts then fills the fields, turning references by
 * that map; FillChildren completes the copy, which enters only when all that is done.
 */
using System.Collections;

namespace Orvane.Engine;

/// <summary>
/// Copies an object with its components and children. References inside the copy point to the copy;
/// handlers that code has added stay with the original.
/// </summary>
internal static class Copier
{
    public static Node Copy(Node original)
    {
        // Compares by identity, so that an Equals of some script class can't merge two originals.
        var copies = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = CopyTree(original, copies);
        copy.Name = original.Name + "(Clone)";
        CopyScripts(original, copies);
        FillChildren(copy);
        copy.Enter();
        return copy;
    }

    private static Node CopyTree(Node original, Dictionary<object, object> copies)
    {
        var copy = new Node(original.Name, isTemplate: false)
        {
            Tag = original.Tag,
            Layer = original.Layer,
            Position = original.Position,
            Scale = original.Scale,
            Euler = original.Euler,
        };
        copy.SetOwnFlag(original.Active);
        copies[original] = copy;

        foreach (var script in original.Scripts)
        {
            var twin = (Script)Activator.CreateInstance(script.GetType(), nonPublic: true)!;
            copies[script] = twin;
            copy.AddTemplateScript(twin);
        }

        foreach (var child in original.Children) copy.Adopt(CopyTree(child, copies));
        return copy;
    }

    /// <summary>
    /// Needs the full map from CopyTree: a script may refer to a node or script that stands further
    /// down.
    /// </summary>
    private static void CopyScripts(Node original, Dictionary<object, object> copies)
    {
        foreach (var script in original.Scripts)
        {
            var twin = (Script)copies[script];
            foreach (var field in Fields.Of(script.GetType()).Values)
            {
                if (field.IsSignal) CopyBindings((SignalBase?)field.Get(script), (SignalBase?)field.Get(twin), copies);
                else if (field.IsCopied) field.Set(twin, Twin(field.Get(script), copies));
            }

            // This script's fields are set here, but those of scripts further on are still to
            // come.
            twin.CopiedFrom(script);
        }

        foreach (var child in original.Children) CopyScripts(child, copies);
    }

    /// <summary>
    /// Clears first, so that bindings the new script made for itself don't stay beside the copied
    /// ones.
    /// </summary>
    private static void CopyBindings(SignalBase? from, SignalBase? to, Dictionary<object, object> copies)
    {
        if (from is null || to is null) return;

        to.Clear();
        foreach (var binding in from.Bindings) to.Bind(binding with { Target = (Node)Twin(binding.Target, copies)! });
    }

    /// <summary>
    /// A node or script inside the copied tree becomes its copy; one outside it stays the same
    /// object. Arrays and growable lists are rebuilt item by item, and other objects are shared
    /// with the original.
    /// </summary>
    private static object? Twin(object? value, Dictionary<object, object> copies)
    {
        switch (value)
        {
            case Node or Script:
                return copies.GetValueOrDefault(value, value);
            case Array array:
                var twins = (Array)array.Clone();
                // Clone has already copied value elements; only references need to be turned.
                if (!array.GetType().GetElementType()!.IsValueType)
                    for (var i = 0; i < twins.Length; i++) twins.SetValue(Twin(twins.GetValue(i), copies), i);
                return twins;
            case IList { IsFixedSize: false } list:
                var copy = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (var item in list) copy.Add(Twin(item, copies));
                return copy;
            default:
                return value;
        }
    }

    private static void FillChildren(Node copy)
    {
        foreach (var script in copy.Scripts) Fields.FillChildren(script);
        foreach (var child in copy.Children) FillChildren(child);
    }
}
